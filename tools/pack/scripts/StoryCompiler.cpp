/*
 * Compiles a story to the bytes of a script for a stack machine. `compile` writes the init and end
 * functions and opens the frame function; `play` then hands the lines of a file to `statement` one
 * by one. Expressions are checked while they are read but come back as a Value, whose code is
 * written when its `push` runs. The methods share the current line, the list of known names, which
 * shrinks again where a block ends, and the counters for labels and frame bytes. Mistakes are
 * thrown at the current line.
 */
#include "tools/pack/scripts/StoryCompiler.h"

#include <algorithm>
#include <set>
#include <utility>

#include "engine/base/Text.h"
#include "machine/ObjWriter.h"
#include "tools/pack/scripts/StoryLine.h"

namespace pack {

namespace {

// One pass from top to bottom. The story's own lines become the function of the frames, which jumps over the
// procedures that stand between them.
class StoryCompiler {
 public:
  StoryCompiler(Sources& sources, const StoryNames& names) : sources_(sources), tableNames_(names) {
// Each entry of Commands.inc turns into a call of addCommand. The commands are thus known before
// the first line is read, and no story can define one of their names anew.
#define COMMAND(number, name, arguments, result, function) addCommand(number, #name, arguments, result);
#include "machine/Commands.inc"
#undef COMMAND
  }

  Bytes compile(const std::string& file) {
    out_.function(qk::INITPROC, "init", Integer, {Integer});
    returnZero();
    out_.function(qk::ENDPROC, "end", Integer, {Integer});
    // Hands out what a `return` outside the procedures has stored; see `leave`.
    out_.op(qk::QOP_PUSH_WORK, Integer, {result_});
    out_.op(qk::QOP_RETURN_FUNC);
    out_.function(qk::FRAMEPROC, "frame");
    play(file, sources_.read(file));
    // Reached when the story runs past its last line.
    returnZero();
    return out_.bytes();
  }

 private:
  using Word = qk::ObjWriter::Word;
  using Type = qk::TypeId;
  static constexpr Type Integer = qk::QTID_INT32, Text = qk::QTID_STR256;
  static constexpr int linesPerFile = 10000;

  // An expression. Its code is written later, since a call takes its last argument first.
  struct Value {
    Type type;
    std::function<void()> push;
    // Whether it is built from constants alone, as `const` demands.
    bool isConstant = false;
  };
  struct Variable {
    Type type;
    bool isLocal;
    // A byte offset in the procedure's frame if it is local, else an address that the writer gave
    // out.
    Word address;
  };
  struct Callable {
    Word number;
    bool isCommand;
    Type result;
    std::vector<Type> arguments = {};
    // The bytes that a caller reserves for the variables of the body; the parameters aren't among
    // them.
    Word locals = 0;
  };
  using Meaning = std::variant<Value, Variable, Callable>;
  struct File {
    std::vector<StoryLine> lines;
    std::size_t next = 0;
    int firstLine;  // tells the lines of shared files apart in the log of a failed run
  };

  // ---- names

  void addCommand(Word number, const std::string& name, std::string_view arguments, char result) {
    const auto typeOf = [](char kind) { return kind == 's' ? Text : Integer; };
    Callable command{number, true, typeOf(result)};
    // The letter s means a text, and other letters mean an integer.
    for (char kind : arguments) command.arguments.push_back(typeOf(kind));
    names_.emplace_back(name, command);
  }

  // The compiler's own names come first, then those of the tables, which turn into constants. The
  // meaning is returned as a copy, since names_ may grow or shrink while it is in use.
  std::optional<Meaning> find(const std::string& name) {
    for (const auto& [known, meaning] : names_)
      if (known == name) return meaning;
    try {
      if (const auto found = tableNames_(name))
        return std::visit([&](const auto& value) { return constant(value); }, *found);
    } catch (const Mistake& mistake) {
      line_->refuse(mistake.text);
    }
    return std::nullopt;
  }

  Meaning meaningOf(const std::string& name) {
    if (auto meaning = find(name)) return *meaning;
    line_->refuse(name + " is unknown");
  }

  void define(const std::string& name, Meaning meaning) {
    static const std::set<std::string> keywords{"use", "const", "int",    "text",  "proc",
                                                "if",  "else",  "end",    "while", "for",
                                                "to",  "and",   "return", "not",   "or"};
    // Since `find` asks the tables too, a name can't hide a command, a sound or an outer variable.
    // That is why the order of the search in names_ doesn't matter.
    if (keywords.contains(name) || find(name)) line_->refuse(name + " already has a meaning");
    names_.emplace_back(name, std::move(meaning));
  }

  Variable newVariable(Type type) {
    if (!procedure_) return {type, false, out_.variable(type)};
    // The old size is the new variable's offset: after a text at 0 the next one stands at 256.
    // Offsets aren't used again when a block ends, and `localsAhead` counts in the same way.
    return {type, true, std::exchange(frameSize_, frameSize_ + qk::getTIDAlign(type))};
  }

  // ---- expressions

  Value constant(std::int32_t number) {
    return {Integer, [=, this] { out_.op(qk::QOP_PUSH_CONST, Integer, {Word(number)}); }, true};
  }

  Value constant(const std::string& text) {
    // The closing null needs a byte as well, so a text of 256 bytes is too long.
    if (text.size() >= qk::getTIDAlign(Text))
      line_->refuse("the text has " + std::to_string(text.size()) + " bytes, and 255 fit");
    // The text enters the output when it is pushed, so a constant that nobody uses adds nothing.
    return {Text, [=, this] { out_.op(qk::QOP_PUSH_CONST, Text, {out_.text(text)}); }, true};
  }

  Value valueOf(Variable variable) {
    const qk::Op push = variable.isLocal ? qk::QOP_PUSH_LOCAL : qk::QOP_PUSH_WORK;
    return {variable.type, [=, this] { out_.op(push, variable.type, {variable.address}); }};
  }

  static std::string nameOf(Type type) { return type == Text ? "a text" : "an integer"; }

  Value as(Type type, Value value) {
    if (value.type != type) line_->refuse(nameOf(value.type) + " stands where " + nameOf(type) + " belongs");
    return value;
  }

  Value operation(qk::Op op, const std::vector<Value>& operands) {
    const bool takesTexts = op == qk::QOP_EQ || op == qk::QOP_NEQ;
    // Equality takes two texts or two integers, but no mixture; the other operators take integers.
    for (const Value& operand : operands) as(takesTexts ? operands[0].type : Integer, operand);
    const auto push = [=, this] {
      for (const Value& operand : operands) operand.push();
      out_.op(op, Integer);
    };
    // Nothing is calculated here. A constant defined as 2 + 3 stays constant, but writes the
    // addition wherever it is used.
    return {Integer, push, std::ranges::all_of(operands, &Value::isConstant)};
  }

  // `and` and `or` leave their right side alone once the left one has decided.
  Value logic(qk::Op op, const Value& left, const Value& right) {
    Value whole = operation(op, {left, right});
    whole.push = [=, this] {
      // The label is made while the code is written, because a constant may be pushed several
      // times and each copy needs a label of its own.
      const int decided = newLabel();
      truthOf(left).push();
      // The jump uses up the copy, and the original stays as the result if the left side decides.
      // For `or` the copy is inverted: with 5 on the left the copy becomes zero, the jump is taken
      // and true remains. Otherwise the original is popped and the right side takes its place.
      out_.op(qk::QOP_PUSH_COPY);
      if (op == qk::QOP_ORL) out_.op(qk::QOP_NOT, Integer);
      out_.jump(qk::QOP_JUMP_ZERO_R, decided);
      out_.op(qk::QOP_POP);
      truthOf(right).push();
      out_.place(decided);
    };
    return whole;
  }
  Value truthOf(const Value& value) { return operation(qk::QOP_NEQ, {value, constant(0)}); }

  // Of the operators that bind at least so tightly.
  Value expression(int tightness = 0) {
    // clang-format off
    static constexpr struct { std::string_view sign; qk::Op op; int tightness; } operators[] = {
        {"or", qk::QOP_ORL, 0}, {"and", qk::QOP_ANDL, 1},
        {"==", qk::QOP_EQ, 2}, {"!=", qk::QOP_NEQ, 2}, {"<=", qk::QOP_LEQ, 2}, {">=", qk::QOP_GEQ, 2},
        {"<", qk::QOP_LES, 2}, {">", qk::QOP_GRT, 2},
        {"+", qk::QOP_ADD, 3}, {"-", qk::QOP_SUB, 3},
        {"*", qk::QOP_MUL, 4}, {"/", qk::QOP_DIV, 4}, {"%", qk::QOP_MOD, 4}};
    // clang-format on
    Value left = line_->take("not") ? operation(qk::QOP_NOT, {expression(2)}) : operand();
    // `left` is one operand by now, or a `not` with its whole comparison: "not a == 1 and b" means
    // (not (a == 1)) and b.
    for (;;) {
      const auto next = std::ranges::find_if(
          operators, [&](const auto& one) { return one.tightness >= tightness && line_->take(one.sign); });
      if (next == std::end(operators)) return left;
      // One step tighter, so equal operators group from the left: 8 - 3 - 2 is (8 - 3) - 2, which
      // is 3. In 2 + 3 * 4 the right side takes in the whole product.
      const Value right = expression(next->tightness + 1);
      left = next->tightness < 2 ? logic(next->op, left, right) : operation(next->op, {left, right});
    }
  }

  Value operand() {
    // Takes a single operand, so the sign binds tighter than the operators with two sides: -a * b
    // is (0 - a) * b.
    if (line_->take("-")) return operation(qk::QOP_SUB, {constant(0), operand()});
    if (line_->take("(")) {
      Value inner = expression();
      line_->expect(")");
      return inner;
    }
    if (const auto number = line_->takeNumber()) return constant(*number);
    if (const auto text = line_->takeText()) return constant(*text);
    const auto name = line_->takeName();
    if (!name) line_->refuseRest("a value");
    const Meaning meaning = meaningOf(*name);
    if (const auto* variable = std::get_if<Variable>(&meaning)) return valueOf(*variable);
    if (const auto* value = std::get_if<Value>(&meaning)) return *value;
    // What remains is a command or a procedure, and inside an expression its brackets are
    // required.
    line_->expect("(");
    return call(*name, arguments(true));
  }

  std::vector<Value> arguments(bool isInBrackets) {
    std::vector<Value> all;
    // Without brackets the list reaches to the end of the line.
    if (isInBrackets ? line_->take(")") : line_->isOver()) return all;
    do all.push_back(expression());
    while (line_->take(","));
    if (isInBrackets) line_->expect(")");
    return all;
  }

  Value call(const std::string& name, const std::vector<Value>& arguments) {
    const Meaning meaning = meaningOf(name);
    if (!std::holds_alternative<Callable>(meaning)) line_->refuse(name + " is no command and no procedure");
    // A copy, because the code below may run after `meaning` is gone.
    const Callable callee = std::get<Callable>(meaning);
    if (!std::ranges::equal(arguments, callee.arguments, {}, &Value::type)) {
      std::string wanted;
      for (Type type : callee.arguments) wanted += (wanted.empty() ? "" : ", ") + nameOf(type);
      line_->refuse(name + " takes " + (wanted.empty() ? "no arguments" : wanted));
    }
    const auto push = [=, this] {
      // The order makes the frame: first room for the body's variables, then the arguments from
      // last to first. For f(a, b) that is b, then a, so a ends on top. Commands have no such room
      // and are told the number of arguments instead.
      if (!callee.isCommand) out_.op(qk::QOP_PUSH_AREA, qk::QTID_VOID, {callee.locals});
      for (std::size_t i = arguments.size(); i--;) arguments[i].push();
      if (callee.isCommand)
        out_.op(qk::QOP_CALL_SYSFUNC, callee.result, {callee.number, Word(arguments.size())});
      else
        out_.call(callee.number);
    };
    return {callee.result, push};
  }

  // ---- lines

  void play(const std::string& name, const std::string& source) {
    File file{.firstLine = linesPerFile * int(files_.size())};
    // Noted before its lines are compiled, so files that use each other don't go round in circles.
    files_.insert(name);
    int number = 0;
    // The file is split up completely before the first statement: `localsAhead` looks forward in
    // it, and line_ points into this vector, which mustn't grow any more.
    for (const std::string& text : split(source, "\n"))
      if (StoryLine line(name, ++number, text); !line.isOver()) file.lines.push_back(line);

    // A `use` plays another file in the middle of this one, so the outer place is kept and put
    // back afterwards.
    File* const outerFile = std::exchange(file_, &file);
    StoryLine* const outerLine = line_;
    while (nextLine()) statement();
    file_ = outerFile;
    line_ = outerLine;
  }

  bool nextLine() {
    if (file_->next == file_->lines.size()) return false;
    line_ = &file_->lines[file_->next++];
    out_.line = file_->firstLine + line_->number;
    return true;
  }

  // The lines up to `end` or `else`, and whether it was `else`. The names that they define end with them.
  bool block(bool allowsElse = false) {
    const StoryLine& opening = *line_;
    const std::size_t known = names_.size();
    line_->expectEnd();
    for (++depth_; nextLine(); statement()) {
      // Inner blocks take their own `end` within `statement`, so one that is seen here closes this
      // block. After `else` the rest of the line is left for `branch` to read.
      const bool isElse = allowsElse && line_->take("else");
      if (!isElse && !line_->take("end")) continue;
      forget(known);
      --depth_;
      return isElse;
    }
    // The lack shows at the end of the file, but the line that opened the block is the useful one
    // to name.
    opening.refuse("this has no end");
  }

  void forget(std::size_t allBut) { names_.erase(names_.begin() + allBut, names_.end()); }

  void statement() {
    if (const auto speech = line_->takeSpeech()) {
      if (!find("say")) line_->refuse("a spoken line needs the procedure say: use stage, or use lesson");
      return perform(call("say", {constant(speech->speaker), constant(speech->words)}));
    }
    // Keywords go first. Another word begins a call, with or without brackets, or an assignment.
    const std::string word = line_->expectName();
    // clang-format off
    if (word == "use") useFile();
    else if (word == "const") defineConstant();
    else if (word == "int") defineVariable(Integer);
    else if (word == "text") defineVariable(Text);
    else if (word == "proc") defineProcedure();
    else if (word == "if") branch();
    else if (word == "while") loop(expression());
    else if (word == "for") count();
    else if (word == "return") leave();
    else if (word == "end" || word == "else") line_->refuse("this " + word + " belongs to nothing");
    else if (line_->takeBracket()) perform(call(word, arguments(true)));
    else if (line_->take("=")) assignTo(word);
    else perform(call(word, arguments(false)));
    // clang-format on
    line_->expectEnd();
  }

  void perform(const Value& value) {
    value.push();
    // Procedures and commands alike leave a value, which would pile up on the stack.
    out_.op(qk::QOP_POP);
  }

  void useFile() {
    // The block's end would forget the names of the file, while files_ would stop a later `use`
    // from reading it again.
    if (depth_) line_->refuse("use can't stand inside a block");
    const std::string file = "stories/shared/" + line_->expectName() + ".txt";
    if (files_.contains(file)) return;
    const auto source = sources_.readIfThere(file);
    if (!source) line_->refuse("there is no " + file);
    play(file, *source);
  }

  void defineConstant() {
    const std::string name = line_->expectName();
    line_->expect("=");
    const Value value = expression();
    if (!value.isConstant) line_->refuse("a constant is made of numbers, texts and other constants");
    define(name, value);
  }

  void defineVariable(Type type) {
    const std::string name = line_->expectName();
    line_->expect("=");
    const Variable variable = newVariable(type);
    // The name is defined after its value is read, so "int x = x + 1" finds no x.
    assign(variable, expression());
    define(name, variable);
  }

  void assignTo(const std::string& name) {
    const Meaning meaning = meaningOf(name);
    if (!std::holds_alternative<Variable>(meaning)) line_->refuse(name + " is no variable");
    assign(std::get<Variable>(meaning), expression());
  }

  // It stores and pops, since QOP_POP_LOCAL would subtract its offset.
  void assign(Variable variable, const Value& value) {
    as(variable.type, value).push();
    out_.op(variable.isLocal ? qk::QOP_STORE_LOCAL : qk::QOP_STORE_WORK, variable.type, {variable.address});
    out_.op(qk::QOP_POP);
  }

  int newLabel() { return labels_++; }

  // Gives the label that the script goes to when the condition doesn't hold.
  int unless(const Value& condition) {
    const int label = newLabel();
    as(Integer, condition).push();
    out_.jump(qk::QOP_JUMP_ZERO_R, label);
    return label;
  }

  void branch() {
    const int otherwise = unless(expression());
    if (!block(true)) return out_.place(otherwise);
    const int done = newLabel();
    out_.jump(qk::QOP_JUMP_R, done);
    out_.place(otherwise);
    // "else if" continues with a branch that reads the one `end` for the whole chain; a plain
    // `else` opens a block of its own.
    line_->take("if") ? branch() : void(block());
    out_.place(done);
  }

  void loop(const Value& condition, std::optional<Variable> counter = {}) {
    const int again = newLabel();
    out_.place(again);
    // The condition's code stands behind the label `again`, so it is worked out anew in each
    // round.
    const int done = unless(condition);
    block();
    if (counter) assign(*counter, operation(qk::QOP_INC, {valueOf(*counter)}));
    out_.jump(qk::QOP_JUMP_R, again);
    out_.place(done);
  }

  void count() {
    const std::size_t known = names_.size();
    const std::string name = line_->expectName();
    const Variable counter = newVariable(Integer);
    line_->expect("=");
    assign(counter, expression());
    line_->expect("to");
    const Value last = expression();
    // Defined after both bounds are read, so they can't mention the counter. The upper bound is
    // part of the loop's condition: "for i = 1 to 3" runs with 1, 2 and 3 and leaves i at 4, and
    // "for i = 3 to 1" doesn't run.
    define(name, counter);
    loop(operation(qk::QOP_LEQ, {valueOf(counter), last}), counter);
    // The counter was defined outside the loop's block, which therefore doesn't forget it.
    forget(known);
  }

  // ---- procedures

  Type takeType() {
    if (line_->take("text")) return Text;
    // The word int may be left out, so what has no type is an integer.
    line_->take("int");
    return Integer;
  }

  // The bytes of the variables of the procedure that begins here. Its callers reserve them, and it may be one
  // of them itself.
  Word localsAhead() const {
    Word size = 0;
    for (std::size_t i = file_->next, open = 1; open && i < file_->lines.size(); ++i) {
      // A copy, so that looking ahead doesn't use up the words of the real line. An "else if"
      // begins with else and opens nothing here, as it shares the `end` of its `if`.
      StoryLine line = file_->lines[i];
      const std::string word = line.takeSpeech() ? "" : line.takeName().value_or("");
      if (word == "if" || word == "while" || word == "for") ++open;
      if (word == "end") --open;
      if (word == "int" || word == "for") size += qk::getTIDAlign(Integer);
      if (word == "text") size += qk::getTIDAlign(Text);
    }
    return size;
  }

  void defineProcedure() {
    if (depth_) line_->refuse("a procedure can't stand inside a block");
    procedure_ = {.number = ++procedures_, .isCommand = false, .result = takeType(), .locals = localsAhead()};
    const std::string name = line_->expectName();
    const std::size_t own = names_.size();
    // Defined ahead of its parameters, so they can be forgotten later while the procedure stays
    // known.
    define(name, *procedure_);
    frameSize_ = 0;
    if (!line_->isOver()) do {
        procedure_->arguments.push_back(takeType());
        // Parameters get the first offsets, and the variables of the body follow.
        define(line_->expectName(), newVariable(procedure_->arguments.back()));
      } while (line_->take(","));
    if (procedure_->arguments.size() > qk::QMAX_ARGUMENT)
      line_->refuse("a procedure takes 32 arguments at most");
    // The entry learns its argument types before the body is compiled, so the procedure can call
    // itself.
    names_[own].second = *procedure_;

    const int behind = newLabel();
    // The code stands in the middle of the frame function, which has to step over it.
    out_.jump(qk::QOP_JUMP_R, behind);
    out_.function(procedure_->number, name, procedure_->result, procedure_->arguments, procedure_->locals);
    block();
    // For a body that reaches its end without a `return`.
    giveBack(nothing());
    out_.place(behind);
    forget(own + 1);
    // From here on, variables and `return` belong to the story again.
    procedure_.reset();
  }

  Value nothing() { return procedure_ && procedure_->result == Text ? constant("") : constant(0); }

  void leave() {
    const Value value = line_->isOver() ? nothing() : expression();
    if (procedure_) return giveBack(as(procedure_->result, value));
    // A story returns an integer by way of this variable, since the frame function itself gives
    // back zero.
    assign({Integer, false, result_}, value);
    returnZero();
  }

  void giveBack(const Value& value) {
    value.push();
    out_.op(qk::QOP_RETURN_FUNC);
  }
  void returnZero() { giveBack(constant(0)); }

  Sources& sources_;
  // Kept as a reference, so the lookup must live as long as the compiler.
  const StoryNames& tableNames_;
  qk::ObjWriter out_;
  // Has to stand below out_, because members are built in the order of their declaration.
  const Word result_ = out_.variable(Integer);  // of the story, which its end function hands out
  // In the order of definition, so a block can forget its names by cutting off the end.
  std::vector<std::pair<std::string, Meaning>> names_;
  std::set<std::string> files_;
  File* file_ = nullptr;
  StoryLine* line_ = nullptr;
  std::optional<Callable> procedure_;  // the one that is being defined
  Word frameSize_ = 0, procedures_ = 0;
  // depth_ counts the open blocks, and labels_ numbers the labels across the whole script.
  int depth_ = 0, labels_ = 0;
};

}  // namespace

Bytes compileStory(Sources& sources, const std::string& file, const StoryNames& names) {
  return StoryCompiler(sources, names).compile(file);
}

}  // namespace pack
