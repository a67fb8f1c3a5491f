using ZyrMobile.Client;
using ZyrMobile.Crypto;
using ZyrMobile.Net;

namespace ZyrMobile.Release;

/// <summary>What a publisher sets for a release: release.settings, which every build carries inside.</summary>
public sealed class ReleaseSettings
{
    public const string FileName = "release.settings";

    const int MaxFileBytes = 16_384;
    const int MaxArchiveKey = 56, DeviceKeyBytes = 32, DeviceIvBytes = 16;
    const string ConfigPrefix = "config.";

    public int Build { get; private set; }
    public string Page { get; private set; } = "";
    public string Files { get; private set; } = "";
    public IReadOnlyList<string> Keys { get; private set; } = [];

    /// <summary>Null where the usual one opens the archives.</summary>
    public byte[]? ArchiveKey { get; private set; }

    /// <summary>Null where each installation has an identifier of its own.</summary>
    public byte[]? DeviceKey { get; private set; }
    public byte[]? DeviceIv { get; private set; }

    /// <summary>Names and links of the signed configuration, in the order in which they are asked.</summary>
    public IReadOnlyList<(string Name, string Url)> Configs { get; private set; } = [];

    public static ReleaseSettings Parse(string? text)
    {
        var settings = new ReleaseSettings();
        var configs = new List<(string, string)>();
        foreach (var line in SettingsText.Lines(text, MaxFileBytes))
        {
            if (!SettingsText.Cut(line, out var key, out var value) || value.Trim() is not { Length: > 0 } given)
                continue;
            switch (key)
            {
                case "build": settings.Build = AppVersion.TryParseCount(given, out var build) ? build : 0; break;
                case "page": settings.Page = given; break;
                case "files": settings.Files = given; break;
                case "keys": settings.Keys = given.Split(' ', StringSplitOptions.RemoveEmptyEntries); break;
                case "archives.key": settings.ArchiveKey = FromBase64(given); break;
                case "device.key": settings.DeviceKey = FromBase64(given); break;
                case "device.iv": settings.DeviceIv = FromBase64(given); break;
                case var name when name.StartsWith(ConfigPrefix, StringComparison.Ordinal): configs.Add((name[ConfigPrefix.Length..], given)); break;
            }
        }
        settings.Configs = configs;
        return settings;
    }

    /// <summary>What keeps this from being released, a line each.</summary>
    public IEnumerable<string> Problems()
    {
        if (Build == 0)
            yield return $"build: a number from 1 to {AppVersion.MaxCode} is missing";
        if (!IsLink(Page))
            yield return "page: an https link is missing";
        if (!IsLink(Files))
            yield return "files: an https link is missing";
        if (Configs.Count == 0)
            yield return "config.NAME: an https link is missing";
        foreach (var (name, url) in Configs)
            if (!IsLink(url))
                yield return $"{ConfigPrefix}{name}: {url} is no https link";
        if (Keys.Count == 0)
            yield return "keys: a public key is missing";
        foreach (var key in Keys)
            if (!Convert.TryFromBase64String(key, new byte[key.Length], out var length) || length != Ed25519.PublicKeySize)
                yield return $"keys: {key} is not {Ed25519.PublicKeySize} bytes in Base64";
        if (ArchiveKey is { Length: 0 or > MaxArchiveKey })
            yield return $"archives.key: not 1 to {MaxArchiveKey} bytes in Base64";
        if ((DeviceKey ?? DeviceIv) != null && (DeviceKey?.Length, DeviceIv?.Length) != (DeviceKeyBytes, DeviceIvBytes))
            yield return $"device.key, device.iv: not {DeviceKeyBytes} and {DeviceIvBytes} bytes in Base64";
    }

    /// <returns>Nothing for a text that is none, which no key is.</returns>
    static byte[] FromBase64(string text)
    {
        var bytes = new byte[text.Length];
        return Convert.TryFromBase64String(text, bytes, out var length) ? bytes[..length] : [];
    }

    static bool IsLink(string text) => SignedServerConfig.NormalizeHttpsLink(text) != null;
}
