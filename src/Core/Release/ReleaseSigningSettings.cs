namespace ZyrMobile.Release;

/// <summary>With which key a phone's package is signed. It never shows a password.</summary>
public sealed class ReleaseSigningSettings
{
    /// <summary>In characters.</summary>
    public const int MaxFileBytes = 4096;
    public const char ByteOrderMark = SettingsText.ByteOrderMark;

    const int MaxValue = 1024;

    public string? Keystore { get; private set; }
    public string? Alias { get; private set; }
    public string? StorePassword { get; private set; }
    public string? KeyPassword { get; private set; }

    public bool Complete => Missing() == "";

    /// <summary>The first value of a key counts; whatever else stands there is passed over.</summary>
    public static ReleaseSigningSettings Parse(string? text)
    {
        var settings = new ReleaseSigningSettings();
        foreach (var line in SettingsText.Lines(text, MaxFileBytes))
        {
            if (!SettingsText.Cut(line, out var key, out var value))
                continue;
            // A password may begin or end with blanks.
            if (key is "keystore" or "alias")
                value = value.Trim();
            if (value.Length is 0 or > MaxValue)
                continue;
            switch (key)
            {
                case "keystore": settings.Keystore ??= value; break;
                case "alias": settings.Alias ??= value; break;
                case "storepass": settings.StorePassword ??= value; break;
                case "keypass": settings.KeyPassword ??= value; break;
            }
        }
        return settings;
    }

    /// <summary>The keys that have no value yet, with blanks between them.</summary>
    public string Missing()
    {
        (string Key, string? Value)[] all = [("keystore", Keystore), ("alias", Alias), ("storepass", StorePassword), ("keypass", KeyPassword)];
        return string.Join(' ', all.Where(static each => each.Value == null).Select(static each => each.Key));
    }

    public override string ToString() => $"keystore {Keystore ?? "(none)"}, alias {Alias ?? "(none)"}" +
        (StorePassword == null ? "" : ", store password set") + (KeyPassword == null ? "" : ", key password set");
}
