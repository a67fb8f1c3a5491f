namespace ZyrMobile.Data;

/// <summary>
/// Music that plays in place of the zone's: the highest channel that was turned on is heard. Calls that return a
/// flag tell whether another track may have to play now.
/// </summary>
public sealed class MusicChannels
{
    public const int Count = 4, IntroChannel = 0, FortressWarChannel = 1, CharacterChannel = 2, SceneChannel = 3;
    public const string FortressWarFile = "fortress_war.ogg";

    readonly string?[] files = new string?[Count];

    /// <summary>Whether any channel stands above the zone.</summary>
    public bool On { get; private set; }

    /// <summary>The channel that is heard; −1 for none.</summary>
    public int Top { get; private set; } = -1;

    /// <summary>1 while the music of a fortress war is on, else −1.</summary>
    public int FortressWarState { get; private set; } = -1;

    public string? Of(int channel) => (uint)channel < Count ? files[channel] : null;

    public string? Track(string? zoneTrack) => On ? Of(Top) : zoneTrack;

    /// <param name="file">Without one the channel is silent, and so are those below it.</param>
    public bool Play(string? file, int channel)
    {
        if ((uint)channel >= Count)
            return false;
        files[channel] = string.IsNullOrEmpty(file) ? null : file;
        if (On && channel < Top)
            return false;
        (On, Top) = (true, channel);
        return true;
    }

    public bool Stop(int channel)
    {
        if ((uint)channel >= Count)
            return false;
        files[channel] = null;
        if (!On || channel != Top)
            return false;
        while (--Top >= 0 && files[Top] == null)
        {
        }
        On = Top >= 0;
        return true;
    }

    public bool FortressWar(bool on)
    {
        var state = on ? 1 : -1;
        if (state == FortressWarState)
            return false;
        FortressWarState = state;
        return on ? Play(FortressWarFile, FortressWarChannel) : Stop(FortressWarChannel);
    }

    /// <summary>The title's and a character's music end where a world opens or a teleport starts.</summary>
    public void Loading()
    {
        if (!On)
            return;
        files[IntroChannel] = files[CharacterChannel] = null;
        (On, Top) = (false, -1);
    }
}
