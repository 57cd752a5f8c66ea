#!/usr/bin/env python3
"""lag.py PORT SERVER_PORT [LOSSES [MACHINE]]: passes connections on to a server on this machine as a bad network would. What
players send takes 50 to 150 ms; one message in fifty holds up everything behind it for another 250 ms. What the server
sends goes through at once, so that each message between two players is delayed once.

LOSSES, 0.1 say, is the share of the server's messages that is lost, and the connection with it; half of them break off
in the middle. Port 0 is any that is free: the first line says which. MACHINE, 127.0.0.2 say, is the address that the
players seem to have."""
import asyncio
import random
import sys

if "--help" in sys.argv:
    sys.exit(print(__doc__))
losses = float(sys.argv[3]) if len(sys.argv) > 3 else 0
machine = sys.argv[4] if len(sys.argv) > 4 else "127.0.0.1"


async def carry(reader, writer, is_slow):
    loop, waiting = asyncio.get_running_loop(), asyncio.Queue()

    async def deliver():
        while (message := await waiting.get()) is not None:
            arrival, data = message
            await asyncio.sleep(max(0, arrival - loop.time()))
            writer.write(data)
            await writer.drain()
        writer.close()

    delivery, last = asyncio.create_task(deliver()), 0
    try:
        while data := await reader.read(65536):
            if not is_slow and random.random() < losses:
                if random.random() < 0.5:
                    waiting.put_nowait((last, data[: len(data) // 2]))
                break
            delay = random.uniform(0.05, 0.15) + (0.25 if random.random() < 0.02 else 0)
            last = max(last, loop.time() + (delay if is_slow else 0))
            waiting.put_nowait((last, data))
    except ConnectionError:
        pass
    waiting.put_nowait(None)
    try:
        await delivery
    except ConnectionError:
        pass


async def connect(reader, writer):
    there = await asyncio.open_connection("127.0.0.1", int(sys.argv[2]), local_addr=(machine, 0))
    await asyncio.gather(carry(reader, there[1], True), carry(there[0], writer, False))


async def main():
    async with await asyncio.start_server(connect, "127.0.0.1", int(sys.argv[1])) as server:
        print(server.sockets[0].getsockname()[1], flush=True)
        await server.serve_forever()


asyncio.run(main())
