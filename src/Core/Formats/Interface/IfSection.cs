namespace ZyrMobile.Formats;

/// <summary>A named list of controls in a layout file; "Create" holds the children of the file's window.</summary>
public sealed class IfSection
{
    public string Name { get; init; } = "";

    /// <summary>What follows the name in the section's head line, if anything does.</summary>
    public string Arguments { get; init; } = "";

    public List<IfControl> Controls { get; } = [];

    public IfControl? Find(string? name) =>
        Controls.Find(control => control.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    public IfControl? FindId(int id) => Controls.Find(control => control.Id == id);
}
