/*
 * Asks the player for the characters in a picture, in a box over a darkened parent. The
 * constructor builds the box, decodes the challenge and puts the cursor in the field; Enter, the
 * accept button or an outside call then leads to Close, which completes Answer and removes
 * everything. The caller awaits Answer and calls Center again when the size changes.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Shows a picture of characters and takes what the player reads in it.</summary>
sealed class ImageCodeBox
{
    const string LayoutFile = "ifconfirmbox.txt";

    /// <summary>
    /// Continuations run asynchronously, so code awaiting Answer doesn't run inside Close before
    /// the box is destroyed.
    /// </summary>
    readonly TaskCompletionSource<string?> answer = new(TaskCreationOptions.RunContinuationsAsynchronously);
    readonly UiRect shade, box;
    readonly InputField? field;
    readonly Texture? picture;

    public ImageCodeBox(UiRect parent, LobbyContext context, float scale, ImageCodeChallenge challenge)
    {
        shade = ZyrUi.Fill(ZyrUi.Rect(parent, "Image code"));
        shade.Owner.Add<Picture>(static dark => dark.Color = new(0, 0, 0, 0.55f));
        // Tab stays in here.
        ZyrEnterKey.On(shade.Owner);
        var outer = PcLayoutBuilder.Build(shade, context.Registry, LayoutFile, "Create", context.LayoutText, scale);
        box = outer.Root;
        // The code's controls stand in either section.
        var inner = PcLayoutBuilder.Build(box, context.Registry, LayoutFile, "MainBox", context.LayoutText, scale);
        var window = inner.Find("GDR_EDT_CODEIN") != null ? inner : outer;

        picture = Decode(challenge);
        if (window["GDR_BIC_IMAGECODE"] is { } place && picture != null)
        {
            // Its first row is the topmost.
            var shown = ZyrUi.Fill(ZyrUi.Rect(place, "Picture"));
            shown.Owner.Add<Picture>(shown => (shown.Texture, shown.Part, shown.TakesTouches) = (picture, new(0, 1, 1, -1), false));
        }
        field = LobbyControls.Edit(window["GDR_EDT_CODEIN"], ImageCode.LongestAnswer, password: false);
        field?.Submitted += Close;
        LobbyControls.Click(window, "GDR_BTN_ACCEPT", () => Close(field?.Text));
        Center();
        field?.StartTyping();
    }

    /// <summary>Ends with the typed characters, or with none when the box closes without them.</summary>
    public Task<string?> Answer => answer.Task;

    public void Center()
    {
        // Does nothing once Close has destroyed the shade, so a late resize does no harm.
        if (shade.Owner.Lives())
            LobbyLayout.At(box, (shade.Size.X - box.Size.X) / 2, (shade.Size.Y - box.Size.Y) / 2);
    }

    public void Close(string? code)
    {
        // The first call wins and later ones return here, so shade and picture are destroyed once.
        // " ab1 " becomes "ab1", and null becomes an empty answer.
        if (!answer.TrySetResult(code?.Trim() ?? ""))
            return;
        shade.Owner.Destroy();
        picture?.Destroy();
    }

    static Texture? Decode(ImageCodeChallenge challenge)
    {
        // Bitmap goes before Jpeg. With neither, or with a format error, the box opens without a
        // picture and can still be answered.
        try
        {
            var image = challenge.Bitmap ?? (challenge.Jpeg is { } jpeg ? JpegPicture.Decode(jpeg) : null);
            return image == null ? null : ZyrTextureCache.ToTexture(image, "imagecode", GpuWrap.Clamp);
        }
        catch (FormatException failure)
        {
            Log.Warning($"[ZyrMobile] image code picture: {failure.Message}");
            return null;
        }
    }
}
