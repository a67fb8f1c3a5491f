using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The loading picture, and what is read behind it.
public sealed partial class ZyrWorld
{
    void StartLoadingScreen(int mode, ushort region)
    {
    }

    void UpdateLoadingScreen()
    {
    }

    void ClearLoadingWork()
    {
    }

    /// <summary>Reads the files of a place on workers.</summary>
    void ReadAhead(Position position)
    {
    }

    /// <summary>Shows or leaves the dungeon that I am in.</summary>
    void SyncDungeon()
    {
    }

    void EmptyWorldEffects()
    {
    }

    void DressFromCharacterData(MyCharacter? me)
    {
    }

    /// <summary>Builds the model anew from what is worn.</summary>
    void Redress(ZyrEntity? entity)
    {
    }

    void RedressPlayer()
    {
    }

    void OnStateForLoading(Packet packet)
    {
    }
}
