using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Asks before a guild pays for a structure.</summary>
sealed class StructureBox(WindowContext context) : IDisposable
{
    // Numbers of the questions.
    public const int Repair = 39, Build = 40, Upgrade = 41;

    public const int Width = 400, Height = 200;

    static readonly BoxButton[] buttons =
        [new(200, 123, 148, 76, 24, YesNoText.YesKey, YesNoText.Yes, null, 1), new(201, 203, 148, 76, 24, YesNoText.NoKey, YesNoText.No, null, 0)];

    readonly PcItemBox box = new(context);

    /// <param name="text">With the markup of the game's texts.</param>
    public void Ask(int question, string text, Action agreed)
    {
        box.Close();
        box.Show(question, box.Text("UIIT_STT_AGREEMENT_BOX", "Agreement window"), Width, Height, -Width / 2, -Height / 2,
            [
                new(box.Text(question == Repair ? "UIIT_STT_FORT_BATTLEAIDE_REPAIR_TITLE" : "SN_FORTRESS_BATTLEAIDE_STRUCTURE", ""), 94, 46, 212, 26,
                    (int)Alignment.MiddleCenter, RepairAllBox.HeaderDdj, Vector4.One, 0, 0, 0, 0),
                new(GameMarkup.ToRich(text), 56, 82, 300, 60, (int)Alignment.UpperCenter, Vector4.One) { IsRich = true },
            ], buttons, null, answer =>
            {
                if (answer == 1)
                    agreed();
            });
    }

    public void Close() => box.Close();
    public void Dispose() => box.Dispose();
}
