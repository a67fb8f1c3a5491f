using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

public sealed partial class ZyrHud
{
    const float Raised = 120, Padding = 18, Spacing = 12, RowHeight = 50, RowSpacing = 16;
    const int QuestionFont = 20, LongText = 41;

    static readonly Vector4 questionFill = new(0.03f, 0.03f, 0.04f, 0.96f);

    SceneObject? question;
    Action<bool>? pendingAnswer;

    /// <summary>The HUD's own question, for the world alone. An open one is answered with no.</summary>
    public void Ask(string text, string yes, string no, Action<bool> answer)
    {
        Answer(false);
        var panel = QuestionPanel(text, 520, 200, 70);
        pendingAnswer = answer;
        var row = ZyrUi.Row(panel, RowHeight, RowSpacing);
        ZyrUi.Button(row, yes, () => Answer(true), RowHeight);
        ZyrUi.Button(row, no, () => Answer(false), RowHeight);
    }

    /// <param name="limit">Most characters.</param>
    public void AskText(string text, string? initial, string ok, Action<string> done, int limit, bool numeric)
    {
        Answer(false);
        var panel = QuestionPanel(text, limit < LongText ? 560 : 820, 240, 40);
        var input = ZyrUi.Input(panel, "", password: false, 48);
        if (numeric)
            input.Check = static (_, at, letter) => char.IsAsciiDigit(letter) || letter == '-' && at == 0 ? letter : '\0';
        (input.Limit, input.Text) = (limit, initial ?? "");
        var row = ZyrUi.Row(panel, RowHeight, RowSpacing);
        ZyrUi.Button(row, ok, () =>
        {
            var typed = input.Text;
            CloseQuestion();
            HudKit.Guard(() => done(typed));
        }, RowHeight);
        ZyrUi.Button(row, "Cancel", CloseQuestion, RowHeight);
    }

    /// <summary>Takes the question away without an answer.</summary>
    public void CloseQuestion()
    {
        pendingAnswer = null;
        question?.Destroy();
        question = null;
    }

    void Answer(bool yes)
    {
        var answer = pendingAnswer;
        CloseQuestion();
        if (answer != null)
            HudKit.Guard(() => answer(yes));
    }

    UiRect QuestionPanel(string text, float width, float height, float textHeight)
    {
        var panel = ZyrUi.Centered(ZyrUi.Panel(root, "Question", questionFill, Padding, Spacing), width, height, Raised);
        question = panel.Owner;
        ZyrUi.Label(panel, text, QuestionFont, Alignment.MiddleCenter, Vector4.One, textHeight);
        return panel;
    }
}
