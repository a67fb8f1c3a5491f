namespace ZyrMobile.Net;

// When players in an instance hear how long they still have.
public static partial class QuestTime
{
    public static bool IsAnnounced(long secondsLeft, uint worldId) =>
        worldId != MyCharacter.MainWorld && secondsLeft is (>= 0 and <= 10) or 20 or 30 or 40 or 50 or 60;
}
