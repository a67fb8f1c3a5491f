using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The parts of the world in the order in which they are made, and short names for those files that still belong to this class.
public sealed partial class ZyrWorld
{
    Myself my = null!;
    WorldLine line = null!;
    WorldLand land = null!;
    WorldCover cover = null!;
    WorldPeople people = null!;
    PvpSides sides = null!;
    Targeting targeting = null!;
    PlayerWalk walk = null!;
    PlayerActions actions = null!;
    PlayerAutoPath autoPath = null!;
    PlayerGains gains = null!;
    WorldBuffs buffs = null!;
    GmActions gmActions = null!;
    HiddenInterface hidden = null!;
    WorldInput? input;

    MyCharacter me => my.Character;
    ZyrEntity? player => my.Figure;
    ZyrEntity? target => targeting.Target;
    ZyrEntity? MenuPlayer => targeting.OtherPlayer;
    WorldPeople entities => people;
    ZyrAutoPath AutoPath => autoPath.Path;
    byte myJobState => my.JobState;
    uint NpcWindowShows => services.NpcWindow?.TalksTo ?? 0;
    bool ActionBusy => my.Busy;

    internal ZyrEntity? Find(uint uid) => people?.Find(uid);
    internal void Handle(Packet packet) => line.Handle(packet);
    bool TrySend(Packet packet) => line.TrySend(packet);
    void Send(Packet packet) => line.TrySend(packet);
    void SetTarget(ZyrEntity? entity) => targeting.SetTarget(entity);
    void Notice(string? text) => hud?.ShowNotice(text);
    void Tell(ExpMessages.Line? told) => gains.Tell(told);
    uint GameIdByName(string? name) => people.PlayerNamed(name)?.UniqueId ?? 0;
    bool UseSkill(SkillInfo? skill) => actions.UseSkill(skill);

    /// <summary>An open window holds the player's actions back.</summary>
    bool IsHeld() => services.IsHeld(Holds.Actions);

    void MakeParts()
    {
        people = new(data, services, line, land, my, models);
        sides = new(data, services, people, my, models);
        targeting = new(services, line, land, people, sides, my, models, hud!);
        walk = new(services, line, land, people, my, models, targeting, hud!, camera, IsHeld);
        actions = new(data, services, line, people, sides, targeting, walk, my, models, IsHeld);
        autoPath = new(data, services, land, people, my, models, targeting, walk, hud!);
        gains = new(data, services, line, my, models);
        buffs = new(data, services, line, people, targeting, my, rig!);
        gmActions = new(services, land, my, hud!);
        hidden = new(services, hud!);
        HandleTeleports();
        HandlePackets();
        people.Leaving += entity =>
        {
            if (!entity.Gone)
                using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.DespawnMiniInfo))
                    miniInfo?.EntityLeaving(entity, people.Clearing);
        };
    }
}
