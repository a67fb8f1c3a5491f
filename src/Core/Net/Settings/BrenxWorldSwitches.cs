using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Readers of the world's switches, which tell a missing key from one that is off.</summary>
public static class BrenxWorldSwitches
{
    public const string DisableThunder = "CLIENT_DISABLE_THUNDER";
    public const string ZoomHack = "CLIENT_ZOOMHACK";
    public const string DisablePvpSwords = "CLIENT_DISABLE_PVP_SWORDS_EFFECT";

    public static bool Flag(ClientSettings? settings, string? key, bool missing) => BrenxSwitches.Flag(settings, key, missing);

    /// <summary>Whether the server sent the key; callers change a setting only then.</summary>
    public static bool Row(ClientSettings? settings, string? key, out bool on)
    {
        var value = settings?.GetString(key, null);
        on = IsOn(value);
        return value is not null;
    }

    /// <summary>Blanks and tabs inside the value don't count.</summary>
    public static bool IsOn(string? value) =>
        value is not null && ClientSettings.IsTrue(value.Replace(" ", "").Replace("\t", ""));

    public static bool IsPvpSwordsMark(uint effectId) => FreePvpProtocol.IsTeamMark(effectId);
}
