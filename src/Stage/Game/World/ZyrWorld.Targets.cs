using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Attacks, skills and what holds them back.
public sealed partial class ZyrWorld
{
    /// <summary>My action can't give way to another one.</summary>
    bool ActionBusy => actionState > Cancellable;

    /// <summary>An open window holds my actions back.</summary>
    bool ActionRefused(bool opening = false) => false;
    bool MoveGateOpen => moveGate.Open(MyStates);

    /// <summary>I may walk before the server answers.</summary>
    bool QuickWalkAllowed() => false;

    /// <summary>True when the target had to be selected for it.</summary>
    bool AttackTarget()
    {
        if (services.Target is { IsAttackable: true, Kind: SpawnKind.Monster } monster && player is { Gone: false, Dead: false } && !ActionBusy && !ActionRefused())
            SendAttack(monster);
        return false;
    }

    bool SendAttack(ZyrEntity target)
    {
        if (!TrySend(CombatProtocol.Attack(target.UniqueId)))
            return false;
        moveGate.ActionSent();
        return true;
    }

    /// <summary>The next enemy player, else the next monster.</summary>
    void NextTarget()
    {
    }

    void KeyEnemyPlayer()
    {
    }
    bool UseSkill(SkillInfo? skill) => UseSkill(skill, true);
    bool UseSkill(SkillInfo? skill, bool ownedTest) => false;

    /// <summary>My side in fights between players, as it is now.</summary>
    PkCharacter PkSelf()
    {
        var self = pk.Me;
        (self.Name, self.JobState, self.Cape, self.Team, self.PvpState) = (me.Name ?? "", myJobState, me.FreePvp, me.PkFlag, me.PvpState);
        (self.GuildName, self.GuildId) = MyGuild is { Name.Length: > 0 } guild ? (guild.Name, guild.Id) : (null, 0);
        self.InMyParty = InMyParty(self.Name);
        pk.Level = me.Level;
        return self;
    }

    PkCharacter? PkPlayer(uint uid)
    {
        if (uid == me.UniqueId)
            return uid == 0 ? null : PkSelf();
        if (!pkCharacters.TryGetValue(uid, out var record) || !record.IsPlayer)
            return null;
        record.InMyParty = InMyParty(record.Name);
        return record;
    }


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
