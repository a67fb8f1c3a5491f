/*
 * Collects the digits typed into the passcode window in fixed buffers that can be overwritten in
 * place. AddDigit fills First and then, in modes with two fields, Second; Backspace and Clear work
 * back in the opposite order. Submit calls KeepOld between the two steps of a change, and Wipe
 * empties all three buffers at the end.
 */
namespace ZyrMobile.Net;

public static partial class SecondaryPasscode
{
    /// <summary>
    /// Send tells the caller to build the request, NextStep that the old code is stored and the new
    /// one is due, BackToOld that the stored old code is not valid.
    /// </summary>
    public enum SubmitResult
    {
        Invalid,
        Mismatch,
        Send,
        NextStep,
        BackToOld,
    }

    /// <summary>The digits typed so far. The window wipes them when it closes.</summary>
    public sealed class Entry
    {
        public char[] First { get; } = new char[CodeLength];
        public char[] Second { get; } = new char[CodeLength];

        /// <summary>The old passcode, kept while the new one is typed.</summary>
        public char[] Old { get; } = new char[CodeLength];
        /// <summary>
        /// Number of digits typed; the methods here keep the places from it onwards at '\0'.
        /// </summary>
        public int FirstLength { get; private set; }
        public int SecondLength { get; private set; }
        public int OldLength { get; private set; }

        /// <summary>
        /// Two empty fields match as well, so Submit checks First for completeness beforehand.
        /// </summary>
        public bool FieldsMatch =>
            First.AsSpan(0, FirstLength).SequenceEqual(Second.AsSpan(0, SecondLength));

        /// <summary>False when there is no place left for the digit.</summary>
        public bool AddDigit(int mode, int digit)
        {
            if (digit is < 0 or > 9)
                return false;
            // The seventh digit goes to Second in a mode with two fields and is refused in the
            // others.
            if (FirstLength < CodeLength)
                First[FirstLength++] = (char)('0' + digit);
            else if (TwoFields(mode) && SecondLength < CodeLength)
                Second[SecondLength++] = (char)('0' + digit);
            else
                return false;
            return true;
        }

        public void Backspace(int mode)
        {
            if (TwoFields(mode) && SecondLength > 0)
                Second[--SecondLength] = '\0';
            else if (FirstLength > 0)
                First[--FirstLength] = '\0';
        }

        /// <summary>Empties the field that was typed into last.</summary>
        public void Clear(int mode)
        {
            if (TwoFields(mode) && SecondLength > 0)
                ClearSecond();
            else
                ClearFirst();
        }

        public void ClearFields()
        {
            ClearFirst();
            ClearSecond();
        }

        /// <summary>
        /// Copies the whole buffer, so nothing of an earlier old code remains. First stays filled
        /// until it is cleared.
        /// </summary>
        public void KeepOld()
        {
            First.CopyTo(Old, 0);
            OldLength = FirstLength;
        }

        public void WipeOld()
        {
            Array.Clear(Old);
            OldLength = 0;
        }

        public void Wipe()
        {
            ClearFields();
            WipeOld();
        }

        /// <summary>
        /// Clamped to 0 to 6, so a negative length gives an empty text instead of an exception.
        /// </summary>
        public static string Stars(int length) => new('*', Math.Clamp(length, 0, CodeLength));

        void ClearFirst()
        {
            Array.Clear(First);
            FirstLength = 0;
        }

        void ClearSecond()
        {
            Array.Clear(Second);
            SecondLength = 0;
        }
    }
}
