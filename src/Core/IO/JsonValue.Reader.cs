/*
 * Parses JSON text by recursive descent over one position that only moves forward. TryValue picks
 * a step by the first character that isn't white space; arrays and objects call it again one level
 * deeper. A value that was read leaves the position just behind it, where the caller looks for a
 * comma, a closing bracket or the end. A null result means malformed text and ends the whole
 * parse, whereas a JSON null arrives as the shared Null value.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;

namespace ZyrMobile.IO;

public sealed partial class JsonValue
{
    /// <summary>Walks a text once; every step answers false for malformed input.</summary>
    ref struct Reader(string text)
    {
        int at;

        public bool AtEnd
        {
            get
            {
                SkipSpace();
                return at == text.Length;
            }
        }

        public bool TryValue(int depth, [NotNullWhen(true)] out JsonValue? value)
        {
            value = null;
            // The top value has depth 0 and one at depth 17 is refused, which bounds the
            // recursion. AtEnd has skipped white space and made sure that text[at] exists.
            if (depth > MaxDepth || AtEnd)
                return false;
            switch (text[at])
            {
                case '"':
                    if (TryString(out var read))
                        value = Of(read);
                    break;
                case '[':
                    value = ReadArray(depth);
                    break;
                case '{':
                    value = ReadObject(depth);
                    break;
                case 't':
                    value = Word("true") ? Of(true) : null;
                    break;
                case 'f':
                    value = Word("false") ? Of(false) : null;
                    break;
                case 'n':
                    value = Word("null") ? Null : null;
                    break;
                default:
                    value = ReadNumber();
                    break;
            }
            return value is not null;
        }

        JsonValue? ReadObject(int depth)
        {
            var result = NewObject();
            at++;
            if (Next('}'))
                return result;
            do
            {
                SkipSpace();
                // The count is tested here because Add would silently drop member 4097 instead of
                // failing the text. A key must follow each comma, so {"a":1,} is refused.
                if (!TryString(out var key) || !Next(':') || !TryValue(depth + 1, out var value) || result.Count == MaxMembers)
                    return null;
                result.Add(key, value);
            }
            while (Next(','));
            return Next('}') ? result : null;
        }

        JsonValue? ReadArray(int depth)
        {
            var result = NewArray();
            at++;
            if (Next(']'))
                return result;
            do
            {
                if (!TryValue(depth + 1, out var value) || result.Count == MaxMembers)
                    return null;
                result.Add(value);
            }
            while (Next(','));
            return Next(']') ? result : null;
        }

        /// <summary>
        /// Takes the longest run of characters that numbers are made of and lets double.TryParse
        /// judge it: 12] gives the run 12, while 1-2 is one run and fails. Characters that start no
        /// other value end up here too, and the test of rest[0] refuses them.
        /// </summary>
        JsonValue? ReadNumber()
        {
            var rest = text.AsSpan(at);
            var length = rest.IndexOfAnyExcept("0123456789.eE+-");
            if (length < 0)
                length = rest.Length;
            const NumberStyles Style = NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint | NumberStyles.AllowExponent;
            if (rest[0] is not ('-' or (>= '0' and <= '9')) || !double.TryParse(rest[..length], Style, CultureInfo.InvariantCulture, out var number))
                return null;
            at += length;
            return Of(number);
        }

        bool TryString([NotNullWhen(true)] out string? value)
        {
            value = null;
            if (at == text.Length || text[at] != '"')
                return false;
            var result = new StringBuilder();
            while (++at < text.Length)
                if (text[at] == '"')
                {
                    at++;
                    value = result.ToString();
                    return true;
                }
                else if (text[at] != '\\')
                    result.Append(text[at]);
                else if (!TryEscape(result))
                    return false;
            return false;
        }

        /// <summary>
        /// Starts with the position on the backslash and leaves it on the escape's last character,
        /// because the loop in TryString steps on from there.
        /// </summary>
        bool TryEscape(StringBuilder result)
        {
            if (++at == text.Length)
                return false;
            // Both strings list the escapes in the same order: n is found at 5, where the second
            // has the line feed.
            if ("\"\\/bfnrt".IndexOf(text[at]) is >= 0 and var known)
            {
                result.Append("\"\\/\b\f\n\r\t"[known]);
                return true;
            }
            if (text[at] != 'u' || text.Length - at <= 4 ||
                !ushort.TryParse(text.AsSpan(at + 1, 4), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var unit))
                return false;
            result.Append((char)unit);
            at += 4;
            return true;
        }

        /// <summary>
        /// What follows isn't looked at: in truex the x is left over, and the caller's next test
        /// fails on it.
        /// </summary>
        bool Word(string word)
        {
            if (!text.AsSpan(at).StartsWith(word))
                return false;
            at += word.Length;
            return true;
        }

        /// <summary>
        /// A mismatch consumes only white space, so a caller can try the comma first and then the
        /// closing bracket.
        /// </summary>
        bool Next(char expected)
        {
            if (AtEnd || text[at] != expected)
                return false;
            at++;
            return true;
        }

        void SkipSpace()
        {
            while (at < text.Length && text[at] is ' ' or '\t' or '\n' or '\r')
                at++;
        }
    }
}
