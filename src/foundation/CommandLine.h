// The words behind a program's name, one option after the other:
//
//   while (line.Next())
//       if (line.Name() == "--port") port = line.Number(0, 65535);
//
// What makes no sense throws std::runtime_error, in a sentence for whoever typed it.
#pragma once
#include <string>
#include <vector>

class CommandLine {
public:
    CommandLine(int count, char** words) : _words(words + 1, words + count) {}

    bool Next() { return ++_next <= _words.size(); }
    const std::string& Name() const { return _words[_next - 1]; }
    std::string Value();  // the word behind it
    int Number(int least, int most);
    [[noreturn]] void Refuse() const;  // there is no such option

private:
    std::vector<std::string> _words;
    std::size_t _next = 0;
};
