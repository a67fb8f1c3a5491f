namespace ZyrMobile.Stage.Game;

// Skills, and whether the target fits.
public sealed partial class PlayerActions
{
    /// <param name="ownedTest">Only one that I learned or that an item grants.</param>
    /// <returns>Whether it was used.</returns>
    public bool UseSkill(SkillInfo? skill, bool ownedTest = true)
    {
        if (skill == null || my.Figure is not { Gone: false } me || isHeld())
            return false;
        var rules = sides.Rules;
        var (kind, record) = SkillTarget();
        var user = new SkillUser(my.UniqueId, my.BodyState, CoolingDown: Slots?.IsReady(skill) == false, NotMine: ownedTest && !IsMine(skill),
            my.Riding, my.Character.IsGm, my.Busy);
        var decision = SkillUseRules.Decide(skill, user, rules, kind, record, targeting.Meant?.UniqueId ?? 0, forced: false);
        switch (decision.Verdict)
        {
            case SkillVerdict.Silent:
                return false;
            case SkillVerdict.Message:
                services.ServerMessage(ServerMessages.Skill, decision.Code);
                return false;
            case var _ when line.Offline:
                Slots?.StartCooldown(skill);
                me.PlayAction(AttackMotion);
                return true;
            case SkillVerdict.Teleport:
                // It waits until he may walk.
                if (me.Sitting)
                    walk.RequestStandUp();
                walk.AimSkill(skill.Id);
                walk.ActionSent();
                return true;
            default:
                Send(SkillUseRules.Request(skill.Id, decision.WithTarget, decision.Target));
                return true;
        }
    }

    bool IsMine(SkillInfo skill) =>
        SkillBar.Mine(skill.Id, my.Character.Skills, id => data.Skills?.Get(id), id => services.MainPopup?.IsItemSkill(id) == true);

    (SkillTargetKind Kind, PkCharacter? Record) SkillTarget() => targeting.Meant switch
    {
        null => (SkillTargetKind.None, null),
        { Kind: SpawnKind.Player } player => (SkillTargetKind.Player, sides.PkPlayer(player.UniqueId)),
        { Kind: SpawnKind.Cos } pet => (SkillTargetKind.Cos, sides.PkCos(pet)),
        { Kind: SpawnKind.Monster } monster when !PkRules.EventMonsterAllows(data.GetObject(monster.RefObjId)) => (SkillTargetKind.EventMonster, null),
        _ => (SkillTargetKind.Other, null),
    };
}
