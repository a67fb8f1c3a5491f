using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A field for a level among the parties that look for members: what is typed stays in the server's range.</summary>
static class PartyLevelEdit
{
    const int MostDigits = 3;

    public static int Highest => ServerLevelLimits.Current.PartyMatchMaxLevel;

    public static void Prepare(PcEdit? edit, PartyContext party, float scale)
    {
        if (edit == null)
            return;
        (edit.Limit, edit.Numeric) = (MostDigits, true);
        edit.Changed += typed =>
        {
            if (typed.Length > 0 && Math.Clamp(PartyMatchRules.Wtol(typed), 1, Highest).ToString() is var fits && fits != typed)
                edit.Text = fits;
        };
        ZyrNumPad.Attach(edit, null, party.Resolve, scale, NumPadKind.Quantity, 1, static () => Highest, maxKey: true);
    }
}
