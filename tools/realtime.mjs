// See tools/realtime.
import assert from "node:assert/strict";
import { spawn } from "node:child_process";
import { createServer } from "node:http";
import { createInterface } from "node:readline";
import { createRequire } from "node:module";

const [build, modules] = process.argv.slice(2);
const require = createRequire(modules + "/");
const { Server } = require("socket.io");
const { io } = require("socket.io-client");

const step = (text) => console.log("  " + text);
const until = async (isMet, what) => {
  for (let i = 0; !isMet(); ++i) {
    assert(i < 3000, "In vain waited for: " + what);
    await new Promise((done) => setTimeout(done, 10));
  }
};
const run = (program, ...words) => {
  const child = spawn(program, words, { stdio: ["ignore", "pipe", "inherit"] });
  const lines = [];
  createInterface({ input: child.stdout }).on("line", (line) => lines.push(line));
  process.on("exit", () => child.kill());
  return { child, lines };
};

async function stockServer() {
  console.log("The game's client at a stock server");
  let socket, http, server;
  const open = async (port) => {
    http = createServer();
    server = new Server(http);
    server.on("connection", (it) => {
      socket = it;
      it.on("/echo", (word, answer) => answer(word));
      it.on("/bytes", (bytes, word) => it.emit("/bytes-back", Buffer.from(bytes).reverse(), word));
    });
    await new Promise((done) => http.listen(port, "127.0.0.1", done));
    return http.address().port;
  };
  const port = await open(0);
  const game = run(build + "/realtime_check", `http://127.0.0.1:${port}/`);
  const talks = async (times) => {
    const count = (line) => game.lines.filter((it) => it === line).length;
    await until(() => count("answer grüße") === times && count("bytes 255 2 1 three") === times, "the " + times + ". talk");
  };
  await talks(1);
  const { headers } = socket.handshake;
  assert.equal(headers.authorization, "Bearer token");
  assert.equal(headers["qvr-active-session-id"], "session");
  assert.equal(socket.conn.protocol, 4);
  step("connects, is acknowledged, sends and gets bytes");
  assert.deepEqual(await socket.timeout(5000).emitWithAck("/question", { text: "ready" }), { text: "ready!" });
  step("answers");
  socket.disconnect();
  await talks(2);
  step("comes back after it was sent away");
  await new Promise((done) => server.close(done));
  await until(() => game.lines.at(-1) === "disconnected", "the break");
  await open(port);
  await talks(3);
  step("comes back after the server was started anew");
  socket.emit("/stop");
  await until(() => game.child.exitCode === 0, "the end");
  await new Promise((done) => server.close(done));
}

async function stockClients(data) {
  console.log("Stock clients at the game's server");
  const server = run(build + "/server", "--packs", build + "/packs", "--data", data, "--address", "127.0.0.1", "--port", "0");
  await until(() => server.lines.some((line) => line.includes("--server ")), "the server");
  const url = server.lines.at(-1).split("--server ")[1];
  const post = async (path, body, headers = {}) =>
    (await fetch(url + path, { method: "POST", body: JSON.stringify(body), headers })).json();
  const join = async (username) => {
    const { token } = await post("/access/register/guest", { username, language: "English" });
    const authorization = "Bearer " + token;
    const { sessionId, account } = await post("/access/start-new-session", {}, { authorization });
    const extraHeaders = { authorization, "QVR-Active-Session-Id": sessionId };
    const { enabled, socketIoUrl } = await (await fetch(url + "/realtime/info", { headers: extraHeaders })).json();
    assert(enabled);
    const socket = io(socketIoUrl, { transports: ["websocket"], extraHeaders, forceNew: true });
    await until(() => socket.connected, "the connection");
    return { socket, id: account.id };
  };
  const mio = await join("Mio"), tess = await join("Tess");
  const ask = (who, path, body) => who.socket.timeout(5000).emitWithAck(path, body);
  step("get in");
  const heard = [];
  mio.socket.on("/chat/message-stream/global-English/user", (message) => heard.push(message));
  assert.deepEqual(await ask(mio, "/chat/join-channel", { channel: "global-English" }), { userCount: 1 });
  await ask(tess, "/chat/join-channel", { channel: "global-English" });
  await ask(tess, "/chat/send-message", { channel: "global-English", message: "grüße" });
  await until(() => heard.length === 1, "the message");
  assert.deepEqual(heard[0], { accountId: tess.id, message: "grüße" });
  step("chat");
  const request = { category: "brinehook", language: "English", carBuild: { carDefinitionId: "nibbet" }, protocolVersion: 2 };
  const { onlineCruiseId, resultType } = await ask(mio, "/online-cruise/join/random", request);
  assert.equal(resultType, "Success");
  const { members } = await ask(tess, "/online-cruise/join/random", request);
  assert.equal(members[0].accountId, mio.id);
  assert.equal(members[0].carBuild.carDefinitionId, "nibbet");
  const chunks = [];
  mio.socket.on(`/online-cruise/${onlineCruiseId}/chunk`, (bytes, sender) => chunks.push([[...bytes], sender.accountId]));
  tess.socket.emit("/online-cruise/broadcast-chunk", Buffer.from([1, 2, 255]), { onlineCruiseId });
  await until(() => chunks.length === 1, "the chunk");
  assert.deepEqual(chunks[0], [[1, 2, 255], tess.id]);
  step("drive together");
  const stranger = io(url, { transports: ["websocket"], extraHeaders: { authorization: "Bearer x" }, reconnection: false, forceNew: true });
  let refusal;
  stranger.on("connect_error", (error) => (refusal = error));
  await until(() => refusal, "the refusal");
  step("are refused without a login");
  for (const { socket } of [mio, tess]) socket.disconnect();
  server.child.kill();
}

await stockServer();
await stockClients(modules + "/data");
console.log("All of it works");
process.exit(0);
