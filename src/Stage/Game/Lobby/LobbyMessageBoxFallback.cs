/*
 * Puts a question, a text entry or a notice on the screen as a box built in code, and reports the
 * outcome through a callback. The three ways to ask all lead to Open, which first ends the
 * question still showing, then builds the new box and leaves its way out in dismiss. The buttons
 * and dismiss end in Finish, which removes the box before it runs the callback.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Asks the player without any layout of the game files. One question at a time: a new one cancels the last.</summary>
public sealed class LobbyMessageBoxFallback(UiRect? parent, float scale) : IMessageBox
{
    const int DefaultLimit = 64;
    const string Frame = @"interface\frame\frameg_wnd_", OkText = "OK", CancelText = "Cancel";

    static readonly Vector4 fill = new(0.02f, 0.02f, 0.03f, 0.9f);

    Action? dismiss;

    public void Ask(string text, string? yes, string? no, Action<bool>? answer) =>
        Open(text, yes ?? OkText, no ?? CancelText, null, (accepted, _) => answer?.Invoke(accepted));

    /// <summary>
    /// A limit below 1 becomes 64. Cancelling or being replaced by another question gives null,
    /// which tells it apart from typed text.
    /// </summary>
    public void AskText(string text, string? initial, string? ok, Action<string?>? done, int limit, bool numeric) =>
        Open(text, ok ?? OkText, CancelText, new(initial, limit < 1 ? DefaultLimit : limit, numeric),
            (accepted, typed) => done?.Invoke(accepted ? typed : null));

    public void Notify(string text, Action? closed) => Open(text, OkText, null, null, (_, _) => closed?.Invoke());

    public void CloseQuestion() => dismiss?.Invoke();

    void Open(string text, string first, string? second, TypedAnswer? typed, Action<bool, string?> answer)
    {
        CloseQuestion();
        // With nowhere to draw, the caller still gets an answer at once, a refusal, instead of
        // waiting for one.
        if (parent == null || parent.Owner.Gone)
        {
            Tell(false, null);
            return;
        }
        var question = ZyrUi.Fill(ZyrUi.Rect(parent, "Question"));
        question.Owner.Add<Picture>(static dark => dark.Color = new(0, 0, 0, 0.35f));
        var window = PcLayoutBuilder.MainFrame(question, "Box", Frame, 300, 150, "", scale);
        window.Show("Close", false);
        window.Show("Drag", false);
        var box = window.Root;
        box.Hang(new(0.5f), default, box.Size);
        var ground = ZyrUi.Rect(box, "Fill");
        ground.Fill(new(8 * scale));
        ground.Owner.Index = 0;
        ground.Owner.Add<Picture>(static picture => picture.Color = fill);
        // The text ends at 18 + 84 = 102 without a field, above the buttons at 114, and at 78 with
        // one, above the field at 82.
        LobbyControls.Line(box, text, Alignment.MiddleCenter, 16, 18, 268, typed == null ? 84 : 60, Vector4.One, scale).Wrap = true;

        PcEdit? edit = null;
        var finished = false;
        if (typed != null)
        {
            var field = PcLayoutBuilder.Place(box, "Field", 40, 82, 220, 22, scale);
            field.Owner.Add<Picture>(static dark => dark.Color = new(0, 0, 0, 0.8f));
            edit = PcEdit.Create(field, null, null, 0, Alignment.MiddleLeft, Vector4.One, scale)!;
            (edit.Limit, edit.Numeric, edit.Text) = (typed.Limit, typed.Numeric, typed.Initial ?? "");
        }

        dismiss = () => Finish(false);
        // A lone button is centred in the box of 300: 112 + 76 / 2 = 150. A pair at 68 and 156
        // leaves a gap of 12 about the same middle.
        PcLayoutBuilder.TextButton(box, first, second == null ? 112 : 68, 114, 76, 24, scale, () => Finish(true));
        if (second != null)
            PcLayoutBuilder.TextButton(box, second, 156, 114, 76, 24, scale, () => Finish(false));

        // Only the first of several answers counts, and the callback may ask the next question.
        void Finish(bool accepted)
        {
            if (finished)
                return;
            (finished, dismiss) = (true, null);
            // Read before the box is destroyed, because the edit goes with it.
            var text = edit?.Text;
            question.Owner.Destroy();
            Tell(accepted, text);
        }

        void Tell(bool accepted, string? text) => Handlers.Run(() => answer(accepted, text), "to take an answer");
    }

    sealed record TypedAnswer(string? Initial, int Limit, bool Numeric);
}
