using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Asks a dead player how he wants to come back: when, what, and how that looks.</summary>
public sealed class ZyrDeadWindow : IDisposable
{
    /// <summary>Real seconds from the player's death to the question.</summary>
    public const double QuestionSeconds = 3;

    /// <summary>Real seconds from an answer that changed nothing to the next question.</summary>
    public const double NextQuestionSeconds = 10;

    /// <summary>Desktop pixels.</summary>
    public const int Width = 400, Height = 210;

    /// <summary>What it says: the key of the game's text, and the text for games without it.</summary>
    const string QuestionKey = "UIIT_MSG_MSGBOX_ASK_SELF_REBIRTH_1", Question = "The character is now paralyzed.";

    /// <summary>Its buttons in games without their texts, see <see cref="CombatProtocol.RebirthButtons"/>.</summary>
    const string AtPoint = "Resurrect at the specified point.", AtCamp = "Resurrect at your camp.",
        Here = "Resurrect at the present point.", ByOthers = "Waiting for other player's help.";

    const string ButtonPicture = @"interface\messagebox\msgbox_rebirth_button.ddj";

    readonly WorldServices world;
    readonly Action<byte> answer;
    readonly IDisposable? listed;
    UiRect? root;
    OpenWindow? keys;
    PcText left = null!, right = null!;
    byte leftMode, rightMode;

    /// <param name="answer">Gets what the pressed button stands for, see <see cref="CombatProtocol.RebirthButtons"/>.</param>
    public ZyrDeadWindow(WorldServices world, Action<byte> answer)
    {
        (this.world, this.answer) = (world, answer);
        listed = ZyrQuestionBoxes.Add(Hide);
    }

    public bool IsOpen => root is { Owner: { Gone: false, IsActive: true } };

    /// <param name="rebirthMode">As the server told it.</param>
    public void Show(byte rebirthMode, int level)
    {
        if (root is not { Owner.Gone: false } && !Build())
            return;
        var team = world.Me?.PkFlag ?? PkCharacter.NoTeam;
        CombatProtocol.RebirthButtons(rebirthMode, level, out leftMode, out var leftKey, out rightMode, out var rightKey, team);
        left.Text = world.Text(leftKey, team == PkCharacter.NoTeam ? AtPoint : AtCamp) ?? "";
        right.Text = world.Text(rightKey, rightMode == CombatProtocol.WaitForHelp ? ByOthers : Here) ?? "";
        if (!IsOpen)
        {
            root!.Owner.ActiveSelf = true;
            // It opens by itself, while he may be doing something else.
            keys!.SeenSince = Clock.UnscaledTime;
            keys.Guard();
        }
        PcWindowPlace.Centre(root);
    }

    public void Hide()
    {
        if (root is { Owner.Gone: false })
            root.Owner.ActiveSelf = false;
    }

    public void Dispose()
    {
        listed?.Dispose();
        if (root is { Owner.Gone: false })
            root.Owner.Destroy();
        root = null;
    }

    bool Build()
    {
        if (world.HudRoot is not { Owner.Gone: false } hud)
            return false;
        var scale = world.HudScale;
        root = ZyrUi.Centered(ZyrUi.Rect(hud, "Rebirth box"), 0, 0);
        var frame = new BoxFrame(root, world.Ui, scale);
        frame.Resize(Width, Height);
        frame.Title.Text = world.Text("UIIT_STT_CONFIRM_BOX", "Confirm") ?? "";
        PcLayoutBuilder.AddPicture(root, "Rebirth", @"interface\messagebox\msgbox_rebirth.ddj", 128, 43, 148, 52, scale);
        var message = PcLayoutBuilder.AddText(root, "", 0, 115, Width, 20, Alignment.MiddleCenter, Vector4.One, scale);
        message.RichText = true;
        message.Text = GameMarkup.ToRich(world.Text(QuestionKey, Question), oneLine: true);
        left = Button(22, () => Press(leftMode));
        right = Button(202, () => Press(rightMode));
        keys = root.Owner.Add<ZyrEnterKey>(made => made.Enter = () => Press(rightMode));
        // Opening it is what guards it.
        root.Owner.ActiveSelf = false;
        return true;

        PcText Button(float x, Action pressed)
        {
            const int width = 176, height = 24;
            var button = PcLayoutBuilder.PictureButton(root, "Rebirth button", ButtonPicture, x, 168, width, height, scale);
            if (ZyrUiTextures.Get(ButtonPicture) == null)
                button.Target!.Color = ZyrUi.ButtonColor;
            button.Clicked += pressed;
            return PcLayoutBuilder.AddText((UiRect)button.Transform, "", 0, 0, width, height, Alignment.MiddleCenter, Vector4.One, scale);
        }
    }

    void Press(byte mode)
    {
        if (!IsOpen)
            return;
        Hide();
        Handlers.Run(answer, mode, "to take the answer of a dead player");
    }
}
