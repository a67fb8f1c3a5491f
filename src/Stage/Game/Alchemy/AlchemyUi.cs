using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Alchemy;

/// <summary>What the windows for changing items share.</summary>
public static class AlchemyUi
{
    const int MaxLines = 64;

    public static List<Ui2dtControl>? LoadNif(string file) => CommunityUi.LoadNif(file);
    public static Button DecorateFrame(PcWindow w, string? title, float scale) => CommunityUi.DecorateFrame(w, title, scale);
    public static UiRect? Child(UiRect? parent, int id) => CommunityUi.Child(parent, id);
    public static T? Get<T>(UiRect? rt) where T : Component => CommunityUi.Get<T>(rt);

    /// <summary>A new text over a whole control.</summary>
    public static PcText Label(UiRect rt, string? text, float scale, Alignment align, Vector4 color) =>
        PcLayoutBuilder.Caption(rt, text ?? "", PcLayoutBuilder.FontSize(scale), align, color);

    /// <summary>Gives a button another picture and those of its states, or none.</summary>
    public static void SetButtonPicture(Button? button, string? ddj) => PcLayoutBuilder.ChangePicture(button, ddj, focusStays: false);

    /// <summary>Gives a button the picture of buttons that can't be used, where the game has it.</summary>
    public static void GreyOut(Button? button)
    {
        if (button != null && ZyrUiTextures.Sprite(@"interface\ifcommon\com_mid_button02_disable.ddj") is { } off)
            (button.Transition, button.StateSprites) = (Transition.SpriteSwap, button.StateSprites with { Disabled = off });
    }

    /// <summary>Whether a control shows at a point of the screen.</summary>
    public static bool Contains(UiRect? rt, Vector2 screenPoint) => rt is { Owner.IsActive: true } && rt.Contains(screenPoint);

    /// <summary>Fills a list with a marked text.</summary>
    /// <param name="defaultColor">0xAARRGGBB.</param>
    /// <param name="scratch">A list to work with, so that none is made each time.</param>
    public static void ShowSml(PcTextList? list, string? sml, uint defaultColor, List<QuestTextLine> scratch)
    {
        if (list == null)
            return;
        list.Clear();
        scratch.Clear();
        QuestMarkup.Lines(sml, defaultColor, scratch, MaxLines);
        foreach (var line in scratch)
            list.AddLine(line.Text, HudKit.Argb(line.Color));
    }

    /// <summary>Plays a sound of the interface, if the game has one of that name.</summary>
    public static void PlaySound(GameData? data, string? handle)
    {
        const StringComparison AnyCase = StringComparison.OrdinalIgnoreCase;
        if (!string.IsNullOrEmpty(handle) && data?.Sounds.Exists(sound => "UI".Equals(sound.Object, AnyCase) && sound.Handle.Equals(handle, AnyCase)) == true)
            ZyrAudio.PlayUi(handle);
    }
}
