using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class CharacterSightTests : IDisposable
{
    readonly ModelStage stage = new();

    // Options are saved: whoever is tested next must see others again.
    public void Dispose()
    {
        ZyrCharacterSightFeature.SetHideObject(false);
        stage.Dispose();
    }

    [Fact]
    public void OthersAreHiddenByOptionAndStateAndComeBack()
    {
        ZyrOptions.Load();
        ZyrEntity me = Appear(1, SpawnKind.Player), other = Appear(2, SpawnKind.Player), horse = Appear(3, SpawnKind.Cos), npc = Appear(4, SpawnKind.Npc);
        ZyrEntity[] all = [me, other, horse, npc];
        me.IsMe = true;
        other.RidingOn = horse;
        var world = new WorldServices { Player = me, EntitiesSource = () => all, FindEntity = uid => Array.Find(all, one => one.UniqueId == uid) };
        var (feature, states) = (new ZyrCharacterSightFeature(), new ZyrBerserkFeature());
        feature.Attach(world, new PacketRouter());
        states.Attach(world, new PacketRouter());
        ZyrCharacterSightFeature.SetHideObject(false);

        me.SetStall("Shop", Names.Models.Barrel);
        Assert.Equal([true, true, true, true], Shown());
        Assert.True(feature.IsRidden(3));
        ZyrCharacterSightFeature.SetHideObject(true);
        Assert.Equal([true, false, false, true], Shown());
        Assert.False(me.Booth!.ActiveSelf);
        Assert.True(feature.IsHidden(2) && !other.Plate!.Owner.IsActive);
        ZyrCharacterSightFeature.SetHideObject(false);
        Assert.Equal([true, true, true, true], Shown());

        // Whoever is away is not drawn, and neither is what he rides; but I see the horse that I ride.
        ZyrBerserkFeature.Spawned(other, 4, 0);
        Assert.Equal([true, false, false, true], Shown());
        Assert.False(ZyrCharacterSightFeature.Present(other));
        (other.RidingOn, me.RidingOn) = (null, horse);
        ZyrCharacterSightFeature.SetHideObject(true);
        Assert.Equal([true, false, true, true], Shown());

        feature.Detach();
        states.Detach();
        Assert.True(me.Booth.ActiveSelf && other.Plate.Owner.IsActive && ZyrCharacterSightFeature.Shown(other));
        Assert.Null(ZyrNameplates.HiddenOwner);
        Assert.Empty(stage.Warnings);

        bool[] Shown()
        {
            feature.Tick(0);
            return [.. all.Select(ZyrCharacterSightFeature.Shown)];
        }
    }

    static ZyrEntity Appear(uint uid, SpawnKind kind)
    {
        var entity = new SceneObject("somebody").Add<ZyrEntity>();
        entity.Init(uid, kind, "Somebody", "Somebody", null);
        return entity;
    }
}
