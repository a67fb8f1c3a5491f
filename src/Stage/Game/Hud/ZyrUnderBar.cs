using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The menu behind the button at the screen's top. Its rows stand in the file of a bar, of which nothing else shows.</summary>
public sealed partial class ZyrUnderBar
{
    const string LayoutFile = @"res_ui\nifundermenubar.2dt";

    /// <summary>The button that opens and closes the menu.</summary>
    public const string MenuButton = "#4";

    readonly PcWindow window;
    readonly MenuList menu;
    readonly Func<string, string?> texts;
    readonly Dictionary<string, Action> clicks = [];

    ZyrUnderBar(UiRect parent, List<Ui2dtControl> records, List<Ui2dtControl> rows, Func<string, string?> texts, float scale)
    {
        this.texts = texts;
        window = PcLayoutBuilder.BuildNif(parent, rows, texts, scale);
        menu = MakeMenu(records);
        clicks[MenuButton] = menu.Toggle;
    }

    /// <summary>Null when the game has no such menu.</summary>
    public static ZyrUnderBar? Build(UiRect parent, Func<string, string?> text, float scale)
    {
        if (ClientFiles.ReadMedia(LayoutFile) is not { } file)
            return null;
        try
        {
            var records = Ui2dt.Parse(file);
            return RowsOf(records) is { Count: > 0 } rows ? new(parent, records, rows, text, scale) : null;
        }
        catch (FormatException failure)
        {
            Log.Warning($"[ZyrMobile] under-bar: {failure.Message}");
            return null;
        }
    }

    /// <param name="control">A "#" and the number of a button in the layout, which need not be a row of the menu.</param>
    public void OnClick(string control, Action action)
    {
        clicks[control] = clicks.GetValueOrDefault(control) + (() => HudKit.Guard(action));
        if (Row(control)?.Owner.Get<Button>() is { } button)
            button.Clicked += () =>
            {
                menu.Close();
                HudKit.Guard(action);
            };
    }

    /// <summary>Does what a click on that button does.</summary>
    public void Click(string control) => clicks.GetValueOrDefault(control)?.Invoke();

    /// <summary>The menu's frame and all that lies in it.</summary>
    static List<Ui2dtControl> RowsOf(List<Ui2dtControl> records)
    {
        List<Ui2dtControl> rows = [];
        HashSet<int> ids = [];
        foreach (var record in records)
            if (rows.Count == 0 ? record.Id == MenuId : ids.Contains(record.ParentId))
            {
                rows.Add(record);
                ids.Add(record.Id);
            }
        return rows;
    }
}
