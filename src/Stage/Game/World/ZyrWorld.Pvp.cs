using System.Numerics;
using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Fights between players, and the colours of their names.
public sealed partial class ZyrWorld
{
    void ObservePk()
    {
    }

    void ResetPk(MyCharacter? me)
    {
    }

    string? SetPvpState(uint uid, byte value) => null;

    void RecolorNow(uint uid)
    {
    }

    void RefreshNameColors()
    {
    }

    void SweepOldPvpCape()
    {
    }
    Vector4 PlayerNameColor(ZyrEntity entity) => Vector4.One;
    bool InMyParty(string? name) => false;
    bool AttackPk(ZyrEntity? target, bool forced, bool ask) => false;
    bool SendAttack(ZyrEntity target) => false;
    PkCharacter? PkCos(ZyrEntity? pet) => null;
    bool EngagedWithEnemyGuild(Func<string, bool>? isEnemy) => false;

    /// <summary>What a player's head mark depends on.</summary>
    (bool Found, ZyrPagesFeature.MarkInputs Inputs) MarkInputsOf(ZyrEntity? entity) => default;
}
