using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Attacks, skills and what holds them back.
public sealed partial class ZyrWorld
{
    bool ActionBusy => false;

    /// <summary>An open window holds my actions back.</summary>
    bool ActionRefused(bool opening = false) => false;
    bool MoveGateOpen => false;

    /// <summary>I may walk before the server answers.</summary>
    bool QuickWalkAllowed() => false;
    bool AttackTarget() => false;

    /// <summary>The next enemy player, else the next monster.</summary>
    void NextTarget()
    {
    }

    void KeyEnemyPlayer()
    {
    }
    bool UseSkill(SkillInfo? skill) => UseSkill(skill, true);
    bool UseSkill(SkillInfo? skill, bool ownedTest) => false;
    PkCharacter PkSelf() => new() { IsPlayer = true };
    PkCharacter? PkPlayer(uint uid) => null;

    /// <summary>May my pet attack it?</summary>
    PkVerdict PetAttackPk(ZyrEntity? target) => default;

    /// <summary>Asks the server to revive me in town.</summary>
    void ReturnToTown()
    {
    }

    /// <summary>Mounts or dismounts.</summary>
    void RideButton()
    {
    }

    void PutOnBar(int slot, byte kind, uint data)
    {
    }

    /// <summary>Actions that the pages leave to the world.</summary>
    bool OnExternalAction(uint id) => false;
    bool MacroSelect(uint uid) => false;
    bool MacroAttack(uint uid) => false;
    bool MacroActionIdle() => false;
    bool MacroWalk(Vector3 scene) => false;

    int MacroRegionOf(Vector3 scene, out Vector3 local)
    {
        local = scene;
        return 0;
    }
}
