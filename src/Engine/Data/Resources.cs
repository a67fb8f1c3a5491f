namespace ZyrMobile.Engine;

/// <summary>
/// Files that ship with the program, in the folder Resources next to it. Names are their paths below it with
/// forward slashes, whatever their case, with or without the ending.
/// </summary>
public static class Resources
{
    static readonly string Root = Path.Combine(AppContext.BaseDirectory, "Resources");
    static readonly Lazy<Dictionary<string, string>> Files = new(List);

    /// <summary>The file's path, or null when nothing of that name ships.</summary>
    public static string? Find(string name) => Files.Value.GetValueOrDefault(name);

    /// <summary>The file's bytes; a missing one is logged by its name and gives null.</summary>
    public static byte[]? Read(string name)
    {
        try
        {
            if (Find(name) is { } path)
                return File.ReadAllBytes(path);
            Log.Warning($"The program lacks its resource \"{name}\"");
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The resource \"{name}\" can't be read: {failure.Message}");
        }
        return null;
    }

    /// <summary>Names of all files below a folder, with their endings.</summary>
    public static IEnumerable<string> Below(string folder) =>
        Files.Value.Values.Select(Name).Distinct().Where(name => name.StartsWith(folder + "/", StringComparison.OrdinalIgnoreCase)).Order(StringComparer.Ordinal);

    static Dictionary<string, string> List()
    {
        var files = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        if (!Directory.Exists(Root))
            return files;
        foreach (var path in Directory.EnumerateFiles(Root, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            var name = Name(path);
            files[name] = path;
            files.TryAdd(Path.ChangeExtension(name, null), path);
        }
        return files;
    }

    static string Name(string path) => Path.GetRelativePath(Root, path).Replace('\\', '/');
}
