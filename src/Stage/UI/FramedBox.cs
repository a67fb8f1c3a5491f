namespace ZyrMobile.Stage.UI;

/// <summary>
/// A framed box that is filled from sections of layout files, whose controls are those of the box. It stands in the middle
/// at each opening.
/// </summary>
/// <param name="name">What the log calls it.</param>
/// <param name="width">In desktop pixels, as the height.</param>
public abstract class FramedBox(WindowContext context, string name, int width, int height) : GameWindow(context)
{
    public const string FramePictures = @"interface\messagebox\msgbox2_window_";

    readonly Dictionary<string, PcWindow> sections = [];

    /// <summary>The common path of the frame's pictures.</summary>
    protected virtual string Frame => FramePictures;

    /// <summary>Empty for a box whose layout has one.</summary>
    protected virtual string Title => "";

    /// <summary>Whether the frame has a close button beside those of the layout.</summary>
    protected virtual bool HasClose => false;
    protected virtual IReadOnlyList<string> Sections { get; } = ["Create"];

    protected override PcWindow Build()
    {
        var frame = PcLayoutBuilder.MainFrame(Context.Root, name, Frame, width, height, Title, Context.Scale);
        frame.Name = name;
        frame.Show("Close", HasClose);
        foreach (var section in Sections)
            AddSection(frame, LayoutFile, section);
        // The sections lie over the whole frame.
        frame.Find("Drag")?.Owner.Index = int.MaxValue;
        frame.Find("Close")?.Owner.Index = int.MaxValue;
        return frame;
    }

    /// <summary>The controls of one section, whose numbers may come again in others.</summary>
    protected PcWindow Section(string section) => sections[section];

    /// <summary>Builds a section over the whole frame.</summary>
    protected PcWindow AddSection(PcWindow frame, string file, string section)
    {
        var content = Context.BuildPart(frame.Root, file, section);
        sections[section] = content;
        PcLayoutBuilder.OverFrame(frame, content.Root);
        foreach (var (control, rect) in content.Controls)
            frame.Controls[control] = rect;
        foreach (var (id, rect) in content.ById)
            frame.ById[id] = rect;
        return content;
    }
}
