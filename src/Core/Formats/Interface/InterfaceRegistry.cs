using System.Runtime.CompilerServices;
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>
/// The game's window definitions: the list of its windows and the layout file of each window class,
/// read once and then shared by all threads.
/// </summary>
public sealed class InterfaceRegistry
{
    const string DefineFile = @"config\define.txt", Folder = @"resinfo\", WindowList = "ginterface.txt";

    static readonly ConditionalWeakTable<GameFileSystem, Lazy<InterfaceRegistry>> SharedByFiles = [];

    readonly Func<string, byte[]?> read;
    readonly Lock gate = new();
    readonly Dictionary<string, InterfaceLayout?> layouts = new(StringComparer.OrdinalIgnoreCase); // null: missing or unreadable

    public InterfaceRegistry(Func<string, byte[]?> read)
    {
        ArgumentNullException.ThrowIfNull(read);
        this.read = read;
        Defines = Read(DefineFile, InterfaceDefines.Parse) ?? [];
        Windows = [.. from section in Layout(WindowList)?.Sections ?? []
                      from control in section.Controls
                      select Window(section, control)];
    }

    /// <summary>Told once about each file that can't be used as it is, on the thread that met it.</summary>
    public static event Action<string>? Damaged;

    public IReadOnlySet<string> Defines { get; }
    public IReadOnlyList<InterfaceWindow> Windows { get; }

    /// <summary>The one registry of a game folder. Only the first caller's reader counts.</summary>
    /// <param name="read">Gives the bytes of a file in the Media archive, or null; left out, the archive itself answers.</param>
    public static InterfaceRegistry Shared(GameFileSystem files, Func<string, byte[]?>? read = null)
    {
        ArgumentNullException.ThrowIfNull(files);
        return SharedByFiles.GetValue(files, key => new(() => new(read ?? (path => key.Read("Media", path))))).Value;
    }

    /// <summary>The name of a window class's layout file.</summary>
    public static string? FileOf(string? className) =>
        className is ['C', 'I', 'F', _, ..] ? $"if{className[3..].ToLowerInvariant()}.txt" : null;

    public InterfaceLayout? Layout(string? file)
    {
        if (file == null)
            return null;
        lock (gate)
        {
            if (!layouts.TryGetValue(file, out var layout))
                layouts[file] = layout = Load(Folder + file);
            return layout;
        }
    }

    public InterfaceLayout? LayoutOfClass(string? className) => Layout(FileOf(className));

    public InterfaceWindow? Window(string? className) =>
        Windows.FirstOrDefault(window => window.Class.Equals(className, StringComparison.OrdinalIgnoreCase));

    /// <summary>A window's size in the game's list of windows, else the given one.</summary>
    public (float Width, float Height) SizeOf(string name, float width, float height)
    {
        foreach (var window in Windows)
            if (window.Name == name && window.Rect is [_, _, >= 1, >= 1, ..] rect)
                return (rect[2], rect[3]);
        return (width, height);
    }

    InterfaceWindow Window(IfSection section, IfControl control)
    {
        var file = FileOf(control.Class);
        return new()
        {
            Name = control.Name,
            Class = control.Class,
            Rect = control.Rect,
            Id = control.Id,
            Style = control.Style,
            Section = section.Name,
            LayoutFile = Layout(file) == null ? null : file,
        };
    }

    InterfaceLayout? Load(string path)
    {
        var layout = Read(path, data => InterfaceLayout.Parse(data, Defines));
        if (layout?.FirstLeftOut is { } control)
            Damaged?.Invoke($"{path}: only the first {InterfaceLayout.MaxControls} controls are used, \"{control}\" and all after it are not");
        return layout;
    }

    T? Read<T>(string path, Func<byte[], T> parse) where T : class
    {
        try
        {
            return read(path) is { } data ? parse(data) : null;
        }
        catch (Exception failure) // of the reader, whatever it is
        {
            Damaged?.Invoke($"{path} can't be read: {failure.Message}");
            return null;
        }
    }
}
