namespace ZyrMobile.Data;

/// <summary>Music that plays in place of the zone's: the highest channel with a track is heard.</summary>
public static class MusicChannels
{
    public const int Count = 4, IntroChannel = 0, FortressWarChannel = 1, CharacterChannel = 2, SceneChannel = 3;
    public const string FortressWarFile = "fortress_war.ogg";
}
