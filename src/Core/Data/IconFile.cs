namespace ZyrMobile.Data;

/// <summary>Where the pictures of items, skills and people lie in the Media archive.</summary>
public static class IconFile
{
    const string Folder = @"icon\";

    /// <param name="name">As the reference tables have it.</param>
    /// <returns>Null for one without a picture.</returns>
    public static string? Of(string? name) => name is null or "" or "xxx" ? null : Folder + name.TrimStart('\\');
}
