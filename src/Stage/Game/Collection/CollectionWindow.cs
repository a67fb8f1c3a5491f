/*
 * Shows the collection book with two scroll bars: one moves seven theme rows over all themes, the
 * other moves eight item slots over the items of the picked theme. Rows and slots hold no data of
 * their own; ThemeAt and ItemAt work out from the scroll values what stands in them, for drawing
 * as well as for taps. Pick changes the theme and its items together. ShowRegistered leads to a
 * new item and starts its glow, which Tick carries on each frame until its pictures run out or the
 * window closes.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The collection book: themes on the left, and the things of the chosen one. What was registered has a story.</summary>
sealed class CollectionWindow(WindowContext context, ZyrCollectionFeature feature, CollectionStoryWindow story) : GameWindow(context)
{
    public const string File = "nifcollectionwnd.2dt";

    // Numbers of controls in the layout.
    const int CloseId = 992, ThemeScroll = 145, ItemScroll = 983, Description = 53, ThemeName = 1082, SlotPicture = 1002, SlotEffect = 1003;
    const int Columns = 4;
    const string DecoPicture = @"interface\ifcommon\com_collection_deco_window.ddj", EffectPicture = @"interface\ifcommon\com_collection_effect.ddj";

    // The effect's pictures lie side by side on the upper part of a sheet.
    const int EffectFrames = 13;
    /// <summary>
    /// Seconds that each picture of the glow stays, and the share of the sheet's height that the
    /// pictures take.
    /// </summary>
    const float EffectStep = 0.1f, FrameHeight = 0.65625f;

    static readonly int[] themeRows = [991, 1088, 1090, 1092, 1094, 1096, 1098], itemSlots = [52, 57, 61, 65, 69, 73, 77, 81];

    readonly UiRect?[] bars = new UiRect?[themeRows.Length], pictures = new UiRect?[itemSlots.Length];
    readonly PcText?[] names = new PcText?[themeRows.Length];
    readonly Picture?[] effects = new Picture?[itemSlots.Length];
    PcScrollBar? themeScroll, itemScroll;
    PcEdit? description;
    CollectionTheme? picked;
    List<CollectionItem> items = [];

    // What was registered last, as long as it glows.
    CollectionItem? registered;
    float glowed;

    protected override WindowFit? Centred => null;
    protected override long Revision => feature.Book?.Changes ?? 0;

    IReadOnlyList<CollectionTheme> Themes => feature.Book?.Themes ?? [];
    /// <summary>
    /// The scroll bar counts rows of four items: at value 2 the first slot shows item 8.
    /// </summary>
    int FirstItem => Columns * (itemScroll?.Value ?? 0);

    /// <summary>Opens the book where an item stands that has just been registered.</summary>
    public void ShowRegistered(CollectionItem item)
    {
        Open();
        // When no theme has the id, FirstOrDefault gives index 0 with a null theme, and the
        // pattern turns that away.
        if (!IsOpen || Themes.Index().FirstOrDefault(each => each.Item.Id == item.ThemeId) is not (var at, { } theme))
            return;
        // The range must fit the number of themes before a value is set in it.
        FitThemes();
        // Scrolls only when the theme is out of sight. At value 3 the rows show themes 3 to 9, so
        // theme 9 leaves the bar alone and theme 10 moves it.
        if (themeScroll != null && (at < themeScroll.Value || at >= themeScroll.Value + themeRows.Length))
            themeScroll.SetValueWithoutNotify(at);
        Pick(theme);
        // Comes after Pick, which sets the item bar's range anew without keeping its value.
        itemScroll?.SetValueWithoutNotify(CollectionBook.ScrollRowFor(item.Index));
        (registered, glowed) = (item, 0);
    }

    /// <summary>Once a frame.</summary>
    public void Tick(float deltaTime)
    {
        if (registered == null || !IsOpen)
            return;
        glowed += deltaTime;
        // After 0.25 seconds this is frame 2. From frame 13 on, at about 1.3 seconds, the glow is
        // over, and the loop below switches all effects off one last time.
        var frame = (int)(glowed / EffectStep);
        if (frame >= EffectFrames)
            registered = null;
        for (var i = 0; i < effects.Length; i++)
            if (effects[i] is { } effect)
            {
                // Asked anew each frame, so the glow follows its item when the player scrolls and
                // goes out when another theme is picked.
                effect.IsEnabled = registered != null && ItemAt(i) == registered;
                // Cuts one picture out of the sheet: frame 2 starts at 2/13 of the width and is
                // 1/13 wide. The lower edge is 1 - 0.65625 = 0.34375, as heights count from the
                // bottom. Min keeps the last step from reaching past the sheet.
                effect.Part = new((float)Math.Min(frame, EffectFrames - 1) / EffectFrames, 1 - FrameHeight, 1f / EffectFrames, FrameHeight);
            }
    }

    protected override PcWindow Build() => CommunityUi.Build(Context, File, null, "Collection book", oddIsMiddle: true);

    protected override void Built(PcWindow window)
    {
        window.Name = window.Root.Owner.Name = "Collection book";
        window.Use($"#{CloseId}", CloseByPlayer);
        themeScroll = window.Scroll($"#{ThemeScroll}");
        itemScroll = window.Scroll($"#{ItemScroll}");
        themeScroll?.ValueChanged += _ => Changed();
        itemScroll?.ValueChanged += _ => Changed();
        description = ReadOnlyEdit.Setup(window.Edit($"#{Description}"));
        for (var i = 0; i < themeRows.Length; i++)
        {
            if ((bars[i] = window[$"#{themeRows[i]}"]) is not { } bar)
                continue;
            // The tap needs a copy: the loop's own variable would have its final value by the time
            // somebody taps.
            var row = i;
            names[i] = window.Text($"#{themeRows[i]}/#{ThemeName}");
            PageKit.Tap(bar, () =>
            {
                if (ThemeAt(row) is { } theme)
                    Pick(theme);
            });
        }
        for (var i = 0; i < itemSlots.Length; i++)
        {
            var slot = i;
            pictures[i] = window[$"#{itemSlots[i]}/#{SlotPicture}"];
            if (window[$"#{itemSlots[i]}/#{SlotEffect}"] is { } over)
            {
                effects[i] = PageKit.Picture(over, "Glow");
                effects[i]!.Texture = ZyrUiTextures.Get(EffectPicture);
            }
            if (window[$"#{itemSlots[i]}"] is { } control)
                PageKit.Tap(control, () => Tell(ItemAt(slot)));
        }
    }

    protected override void Redraw(PcWindow window)
    {
        FitThemes();
        for (var i = 0; i < themeRows.Length; i++)
        {
            var theme = ThemeAt(i);
            PageKit.Set(names[i], theme == null ? "" : Context.Say(theme.NameKey, ""));
            // Without the null check, empty rows would look selected as long as nothing is picked,
            // since both are null.
            CommunityUi.Bar(bars[i], theme != null && theme == picked ? CommunityUi.BarSelected : CommunityUi.BarNormal, Context.Scale);
        }
        for (var i = 0; i < itemSlots.Length; i++)
            CommunityUi.SetPicture(pictures[i], ItemAt(i) is { } item && IsRegistered(item) ? item.Picture : DecoPicture);
    }

    protected override void Closed()
    {
        registered = null;
        foreach (var effect in effects)
            effect?.IsEnabled = false;
    }

    CollectionTheme? ThemeAt(int row) => Themes.ElementAtOrDefault((themeScroll?.Value ?? 0) + row);
    CollectionItem? ItemAt(int slot) => items.ElementAtOrDefault(FirstItem + slot);
    bool IsRegistered(CollectionItem item) => feature.Book?.IsRegistered(item.ThemeId, item.Index) == true;

    void FitThemes() => themeScroll?.SetRange(0, CollectionBook.ThemeScrollRange(Themes.Count, themeRows.Length), 1, keepValue: true);

    void Pick(CollectionTheme theme)
    {
        picked = theme;
        // The book can't be null here, because the theme was taken from it.
        items = feature.Book!.ItemsOf(theme.Id);
        ReadOnlyEdit.Set(description, Context.Say(theme.DescriptionKey, ""));
        itemScroll?.SetRange(0, CollectionBook.ItemScrollRange(theme.ItemCount), 1, keepValue: false);
        Changed();
    }

    void Tell(CollectionItem? item)
    {
        // An empty slot and an item that isn't registered yet tell nothing.
        if (item == null || !IsRegistered(item))
            return;
        var name = Context.Data?.Items?.Get(item.RefItemId) is { } row ? Context.Data.DisplayName(row) : null;
        story.Show(name ?? item.CodeName, item.Picture, Context.Say(item.StoryKey, ""));
    }
}
