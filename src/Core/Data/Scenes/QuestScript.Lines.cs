/*
 * Feeds the parser a script's lines one by one, stripped of comments. Parse and ReadLoop share one
 * LineReader, so a loop's block is taken from the same stream and Parse goes on behind it. The
 * reader remembers from line to line whether a block comment is open.
 */
namespace ZyrMobile.Data;

public sealed partial class QuestScript
{
    static readonly char[] blanks = ['\t', '\n', '\r', ' '];

    /// <summary>Gives the lines that say something, without their comments.</summary>
    sealed class LineReader(IEnumerable<string> lines, List<QuestScriptIssue> errors) : IDisposable
    {
        readonly IEnumerator<string> source = lines.GetEnumerator();
        bool inComment;

        public int Number { get; private set; }
        /// <summary>
        /// Keeps its leading blanks, but is not empty after Next gave true, so callers may read its
        /// first character.
        /// </summary>
        public string Line { get; private set; } = "";

        public bool Next()
        {
            // Once the limit is passed, Number stays above it, so a further call ends here without
            // a second error.
            while (Number <= MaxLines && source.MoveNext())
            {
                if (++Number > MaxLines)
                {
                    errors.Add(new(Number, $"more than {MaxLines} lines: the rest is not read"));
                    return false;
                }
                var line = source.Current;
                if (Number == 1)
                    line = line.TrimStart('\uFEFF');
                if (line.Length > MaxLineLength)
                    errors.Add(new(Number, $"a line longer than {MaxLineLength} characters"));
                else if ((Line = WithoutComments(line)).AsSpan().Trim(blanks).Length > 0)
                    return true;
            }
            return false;
        }

        public void Dispose() => source.Dispose();

        // Only the first mark of a line counts, so that a path may have slashes.
        string WithoutComments(string line)
        {
            if (inComment)
            {
                var end = line.IndexOf('*');
                if (end < 0 || end + 1 >= line.Length || line[end + 1] != '/')
                    return "";
                inComment = false;
                return line[(end + 2)..];
            }
            // "a/b // c" stays whole, as its first slash begins no comment.
            var mark = line.IndexOf('/');
            if (mark < 0 || mark + 1 >= line.Length || line[mark + 1] is not ('/' or '*'))
                return line;
            inComment = line[mark + 1] == '*';
            return line[..mark];
        }
    }
}
