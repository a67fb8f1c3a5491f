using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Community;

/// <summary>What the windows share that are built from control files: finding their controls and filling them.</summary>
public static partial class CommunityUi
{
    public const string BarNormal = @"interface\ifcommon\com_bar01", BarSelected = @"interface\ifcommon\com_bar01select";

    const float LeastScale = 0.01f;
    const int TitleStripHeight = 34; // desktop pixels

    static readonly string[] barEndings = ["_left", "_right", "_mid"];

    /// <summary>The controls of a control file; null when it is missing, empty or broken.</summary>
    public static List<Ui2dtControl>? LoadNif(string file)
    {
        try
        {
            var path = @"res_ui\" + file;
            if (ClientFiles.ReadMedia(path) is not { } data || Ui2dt.Parse(data) is not { Count: > 0 } controls)
                return null;
            OldUiMedia.TakeCaptions(path, controls);
            return controls;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {file}: {failure.Message}");
            return null;
        }
    }

    /// <summary>A window from a control file, with a title and a close button.</summary>
    /// <param name="titleKey">Null for what the file itself names.</param>
    /// <param name="title">Where the game has no text for the key, and the file none of its own.</param>
    /// <param name="oddIsMiddle">Texts whose alignment the file gives by a number that means none stand in the middle, not at the end.</param>
    public static PcWindow Build(WindowContext context, string file, string? titleKey, string title, bool oddIsMiddle = false)
    {
        var controls = LoadNif(file) ?? throw new FileNotFoundException($"{file} is missing");
        if (oddIsMiddle)
            controls.ForEach(static control => control.Flags = NifAlign.Known(control.Flags));
        // The strip shows the title; the file's first control would write it once more.
        titleKey ??= controls[0].TextKey;
        controls[0].TextKey = "";
        var window = PcLayoutBuilder.BuildNif(context.Root, controls, context.Text, context.Scale);
        if (OwnTitle(window) is { } own)
            (title, own.Text) = (own.Text, "");
        DecorateFrame(window, context.Say(titleKey, title), context.Scale);
        return window;
    }

    /// <summary>The title that a file has itself, on the window or in a control at its upper edge; the strip shows it instead.</summary>
    static PcText? OwnTitle(PcWindow window)
    {
        foreach (var child in window.Root.Owner.Children)
        {
            var text = child.Get<PcText>();
            if (text == null && child.Transform is UiRect control && -control.AnchoredPosition.Y < TitleStripHeight * window.Scale)
                text = child.Children.FirstOrDefault(static part => part.Get<PcText>() != null)?.Get<PcText>();
            if (text is { Text.Length: > 0 })
                return text;
        }
        return null;
    }

    /// <summary>Gives a window from a control file a title, a strip to drag it by and a close button, which is the result.</summary>
    public static Button DecorateFrame(PcWindow w, string? title, float scale)
    {
        if (w.Root.Owner.Get<Graphic>() == null)
            w.Root.Owner.Add<Picture>(static clear => clear.Color = default);
        return PcLayoutBuilder.AddTitleStrip(w, title, w.Root.Size.X / Math.Max(scale, LeastScale));
    }

    /// <summary>What a control does; the log names one of another kind.</summary>
    public static T? Get<T>(UiRect? rt) where T : Component => LayoutGaps.As<T>(rt);

    /// <summary>The control of that number right below another one. It must be there: otherwise the log names it.</summary>
    public static UiRect? Child(UiRect? parent, int id) => Known(parent, id, FindChild(parent, id));

    /// <summary>The same at any depth, for controls that layouts may put into others.</summary>
    public static UiRect? Control(UiRect? parent, int id) => Known(parent, id, Find(parent, id));

    /// <summary>The control of that number right below another one, which some layouts lack.</summary>
    public static UiRect? FindChild(UiRect? parent, int id)
    {
        if (parent == null)
            return null;
        Span<char> wanted = stackalloc char[12];
        wanted.TryWrite($"#{id}", out var length);
        foreach (var child in parent.Owner.Children)
        {
            var name = child.Name.AsSpan();
            name = name[(name.LastIndexOf('/') + 1)..];
            if (name.StartsWith(wanted[..length]) && (name.Length == length || name[length] == ' '))
                return child.Transform as UiRect;
        }
        return null;
    }

    /// <summary>The same at any depth, where some layouts lack it.</summary>
    public static UiRect? Find(UiRect? parent, int id)
    {
        if (parent == null)
            return null;
        if (FindChild(parent, id) is { } own)
            return own;
        foreach (var child in parent.Owner.Children)
            if (Find(child.Transform as UiRect, id) is { } found)
                return found;
        return null;
    }

    static UiRect? Known(UiRect? parent, int id, UiRect? found)
    {
        if (found == null && parent != null)
            LayoutGaps.Missing(parent, $"#{id}");
        return found;
    }

    /// <summary>The controls of a class right below another one, from top to bottom.</summary>
    public static List<UiRect> ChildrenOfClass(UiRect? parent, string cls) => parent == null ? [] :
    [
        .. from child in parent.Owner.Children
           where child.Name.EndsWith(" " + cls, StringComparison.Ordinal)
           let rect = (UiRect)child.Transform
           orderby rect.AnchoredPosition.Y descending
           select rect,
    ];

    /// <summary>The caption of a control, made when it has none, and aligned as the layout says.</summary>
    public static PcText? Label(UiRect? rt)
    {
        if (rt is not { Owner.Gone: false })
            return null;
        var label = rt.Owner.GetBelow<PcText>(inactiveToo: true) ?? BuiltLayout.AddCaption(rt);
        (label.RichText, label.Wrap) = (false, false);
        return label;
    }

    /// <summary>The same, aligned anew.</summary>
    public static PcText? Label(UiRect? rt, Alignment align)
    {
        var label = Label(rt);
        label?.Alignment = align;
        return label;
    }

    /// <summary>Writes on a control, in white unless told otherwise.</summary>
    public static void Write(UiRect? rt, string text, Vector4? color = null)
    {
        if (Label(rt) is { } label)
            (label.Text, label.Color) = (text, color ?? Vector4.One);
    }

    /// <summary>The caption of a button, made when it has none.</summary>
    public static PcText ButtonLabel(Button button, float scale)
    {
        if (button.Owner.GetBelow<PcText>(inactiveToo: true) is { } known)
            return known;
        var rect = (UiRect)button.Transform;
        scale = scale > 0 ? scale : 1;
        return PcLayoutBuilder.AddText(rect, "", 0, 0, rect.Size.X / scale, rect.Size.Y / scale, Alignment.MiddleCenter, Vector4.One, scale);
    }

    public static void Show(UiRect? c, bool on)
    {
        if (c != null)
            c.Owner.ActiveSelf = on;
    }

    /// <summary>Shows or hides the control that a caption stands on.</summary>
    public static void ShowControl(PcText? caption, bool on) => Show(caption?.Rect.ParentRect, on);

    public static void Enable(Button? b, bool on)
    {
        if (b != null)
            b.Interactable = on;
    }

    /// <summary>Shows a picture on a control, or none.</summary>
    public static void SetPicture(UiRect? rt, string? ddj)
    {
        var picture = rt?.Owner.Get<Picture>();
        if (rt == null || picture == null && string.IsNullOrEmpty(ddj))
            return;
        picture ??= rt.Owner.Add<Picture>(static made => made.TakesTouches = false);
        // Another picture has no part that was cut out of the layout's own.
        if (picture.Texture != ZyrUiTextures.Get(ddj))
            (picture.Texture, picture.Part) = (ZyrUiTextures.Get(ddj), Area.One);
        picture.IsEnabled = picture.Texture != null;
    }

    /// <summary>Draws a bar of three pictures behind a control's contents.</summary>
    /// <param name="prefix">Their path up to the name of the piece, such as <see cref="BarNormal"/>.</param>
    public static void Bar(UiRect? rt, string? prefix, float scale)
    {
        if (!string.IsNullOrEmpty(prefix))
            PcLayoutBuilder.Bar3(rt, prefix + "_", scale);
    }

    /// <summary>What the three pictures of a bar have in common, one of which is given; null for another picture.</summary>
    public static string? BarPrefix(string? picture)
    {
        if (string.IsNullOrEmpty(picture))
            return null;
        var stem = PcLayoutBuilder.Stem(picture);
        var ending = Array.Find(barEndings, ending => stem.EndsWith(ending, StringComparison.OrdinalIgnoreCase));
        return ending == null ? null : stem[..^ending.Length];
    }

    /// <summary>Shows a tab as that of the open page or of another one.</summary>
    /// <param name="offDdj">Its picture while another page is open.</param>
    public static void SetTab(UiRect? tab, string? offDdj, bool on)
    {
        if (string.IsNullOrEmpty(offDdj) || tab?.Owner.Get<SpritePicture>() is not { } picture ||
            ZyrUiTextures.Sprite(on ? offDdj.Replace("_off", "_on", StringComparison.Ordinal) : offDdj) is not { } sprite)
            return;
        (picture.Sprite, picture.Color) = (sprite, Vector4.One);
        if (tab.Owner.Get<Button>() is { } button)
            button.Transition = on ? Transition.None : Transition.SpriteSwap;
    }

    /// <summary>Fills a text of the game, without its markup.</summary>
    public static string Fill(string? format, params object?[] args) => LobbyText.Format(LobbyText.Clean(format), args);

    public static PcWindow Box(UiRect parent, string name, string? frame, float width, float height, string? title, float scale) =>
        PcLayoutBuilder.MainFrame(parent, name, frame, width, height, title, scale);

    /// <summary>Explains a control while it is held.</summary>
    /// <param name="text">Gives the texts of keys.</param>
    public static ControlHold? HoldTip(UiRect? control, Func<string, string?>? text, string key, float scale, bool beside = false) =>
        control == null || text == null ? null : ControlTip.On(control, () => text(key), scale, blockClick: true, beside: beside);
}
