namespace ZyrMobile.Net;

public static partial class ExchangeProtocol
{
    public enum ButtonPress : byte { None, NothingToTrade, Confirm, Accept }

    /// <summary>The one button of an exchange: the first press confirms the player's offer, the second accepts both.</summary>
    public sealed class ExchangeButton
    {
        /// <summary>The server has yet to answer, or the button is spent.</summary>
        public bool Pending { get; private set; }
        public bool MineConfirmed { get; private set; }
        public bool PartnerConfirmed { get; private set; }
        public bool Enabled { get; private set; } = true;

        public void Reset() => (Pending, MineConfirmed, PartnerConfirmed, Enabled) = (false, false, false, true);

        public ButtonPress Press(bool somethingToTrade)
        {
            if (!somethingToTrade)
                return ButtonPress.NothingToTrade;
            if (Pending)
                return ButtonPress.None;
            Pending = true;
            return !MineConfirmed ? ButtonPress.Confirm : PartnerConfirmed ? ButtonPress.Accept : ButtonPress.None;
        }

        public void Confirmed(bool done)
        {
            if (done)
                (Pending, MineConfirmed, Enabled) = (false, true, PartnerConfirmed);
        }

        public void PartnerConfirm()
        {
            PartnerConfirmed = true;
            Enabled |= MineConfirmed;
        }

        /// <summary>After a refusal too, nothing is left but to call the exchange off.</summary>
        public void Accepted(bool done)
        {
            Pending = true;
            Enabled &= !done;
        }
    }
}
