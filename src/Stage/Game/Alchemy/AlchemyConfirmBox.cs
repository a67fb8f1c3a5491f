using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Alchemy;

/// <summary>Asks before an item is changed for good.</summary>
sealed class AlchemyConfirmBox(WindowContext context) : GameWindow(context)
{
    const string File = "nifenchantalchemymsgbox.2dt";
    const int Yes = 3, No = 4, Text = 8, Item = 9;

    static readonly Vector4 white = Vector4.One;

    PcSlot? slot;
    PcTextList? text;
    Action<bool>? answer;

    protected override bool Asks => true;

    /// <summary>Every question is answered once: no when the box can't be shown, or closes without an answer.</summary>
    public void Ask(ZyrItem item, string title, string name, string question, string yes, string no, Action<bool> answer)
    {
        Close();
        this.answer = answer;
        Open();
        if (!IsOpen)
        {
            Answer(false);
            return;
        }
        Trade.TradeUi.SetTitle(Window!.Root, title);
        Name(Yes, yes);
        Name(No, no);
        slot?.Set(item, showCount: false);
        text?.Clear();
        text?.AddLine(name, white, bold: true);
        text?.AddLine(question, white);
    }

    protected override PcWindow Build() => CommunityUi.Build(Context, File, null, "");

    protected override void Built(PcWindow window)
    {
        if (AlchemyUi.Child(window.Root, Item) is { } rect)
            slot = new(rect, 0, null, Context.Scale, null);
        text = PcTextList.Create(AlchemyUi.Child(window.Root, Text), 0, Alignment.UpperLeft, Context.Scale, 20);
        Button(window, Yes)?.Clicked += () => Answer(true);
        Button(window, No)?.Clicked += Close;
    }

    protected override void Closed() => Answer(false);

    static Button? Button(PcWindow window, int id) => CommunityUi.Get<Button>(AlchemyUi.Child(window.Root, id));

    void Name(int button, string label)
    {
        if (Button(Window!, button) is { } found)
            CommunityUi.ButtonLabel(found, Context.Scale).Text = label;
    }

    void Answer(bool yes)
    {
        var asked = answer;
        answer = null;
        Close();
        asked?.Invoke(yes);
    }
}
