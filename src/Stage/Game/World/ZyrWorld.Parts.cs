using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The parts of the world, in the order in which they are made: each gets those before it.
public sealed partial class ZyrWorld
{
    WorldLine line = null!;
    Myself my = null!;
    WorldLand land = null!;
    WorldLoadingScreen cover = null!;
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
    WorldMinimap minimap = null!;
    ZoneMusic music = null!;
    Quickslots quickslots = null!;
    BagAnswers bagAnswers = null!;
    WorldInput? input;

    // These say so often whom they mean that they have short names here.
    MyCharacter me => my.Character;
    ZyrEntity? player => my.Figure;

    internal ZyrEntity? Find(uint uid) => people?.Find(uid);
    internal void Handle(Packet packet) => line.Handle(packet);

    void MakeParts()
    {
        people = new(data, services, line, land, my, models);
        sides = new(data, services, line, people, my, models);
        targeting = new(services, line, land, people, sides, my, models, hud!);
        walk = new(services, line, land, people, my, models, targeting, hud!, camera, IsHeld);
        actions = new(data, services, line, people, sides, targeting, walk, my, models, IsHeld);
        autoPath = new(data, services, land, people, my, models, targeting, walk, hud!);
        gains = new(data, services, line, my, models);
        buffs = new(data, services, line, people, targeting, my, rig!);
        gmActions = new(services, land, my, hud!);
        hidden = new(services, hud!);
        minimap = new(data, land, people, sides, my, hud!.Minimap);
        music = new(data, land, my);
        HandleTeleports();
    }

    /// <summary>An open window holds the player's actions back.</summary>
    bool IsHeld() => services.IsHeld(Holds.Actions);
}
