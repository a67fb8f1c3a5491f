namespace ZyrMobile.Net;

// Who exchanges with whom: what stands over the two sides, and how near their faces show.
public static partial class ExchangeProtocol
{
    // The head of a grown person and where his portrait's camera stands, in units of the model.
    const float HeadHeight = 17, PortraitDistance = -25, LeastHeadHeight = 0.001f;

    /// <summary>What stands over the things that somebody offers.</summary>
    public static string SideTitle(string? name, string? guild, byte jobState, Func<string, string?>? text)
    {
        if (JobSuitRules.InJob(jobState))
            return Fill(Text(text, "UIIT_STT_SOMEONESITEM", "[%s]'s goods"), JobSuitRules.NameMark + name, null);
        if (string.IsNullOrEmpty(guild))
            guild = Text(text, "UIIT_STT_WITH_OUT_GUILD", "Did not join any guild");
        return Fill(Text(text, "UIIT_STT_SOMEONESITEM_GUILD", "[%s - %s]'s item"), name, guild);
    }

    /// <summary>Where a model stands before the portrait's camera, by the height of its head.</summary>
    public static bool PortraitOffset(float headY, out float y, out float z)
    {
        (y, z) = (0, 0);
        if (!(headY > LeastHeadHeight) || float.IsInfinity(headY))
            return false;
        (y, z) = (headY / -HeadHeight * (headY * 0.5f), HeadHeight / headY * PortraitDistance);
        return true;
    }
}
