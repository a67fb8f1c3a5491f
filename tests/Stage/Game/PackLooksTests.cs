using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class PackLooksTests : IDisposable
{
    const uint PlainSword = 71;

    readonly ModelStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void OthersChangeTheirClothesAndIDoNot()
    {
        var data = GameData.Load(ClientFiles.Files);
        var staff = RefObjectTable.TextLines(ClientFiles.ReadMedia(RefObjectTable.TextDataDir + "itemdata_vale.txt")).First(static line => line.Contains("ITEM_EAST_SPEAR_01"));
        data.Items!.AddRow(staff.Replace($"\t{Names.Objects.Staff}\t", $"\t{PlainSword}\t"));
        data.Items.Get(Names.Objects.FineSword)!.Item!.ItemClass = 4;
        ZyrEntity me = Somebody(1), other = Somebody(2);
        var world = new WorldServices { Data = data, Me = new() { UniqueId = 1 }, Player = me, EntitiesSource = () => [me, other] };
        me.IsMe = true;
        var settings = new ZyrGameSettingsFeature(static () => null, static () => null);
        var looks = new ZyrBrenxLooksFeature(() => settings);
        settings.Attach(world, new());
        looks.Attach(world, new());

        settings.SetPage(GameSettingsValues.DisableItemEffects, true);
        Until(PlainSword);
        Assert.True(Wears(me, Names.Objects.FineSword));
        settings.SetPage(GameSettingsValues.DisableItemEffects, false);
        Until(Names.Objects.FineSword);
        looks.Detach();
        settings.Detach();

        // Clothes are read on workers.
        void Until(uint sword)
        {
            for (var end = Clock.Real + 60; !Wears(other, sword); Thread.Sleep(1))
            {
                Assert.True(Clock.Real < end, "He never wears it");
                looks.Tick(0);
                stage.Frames();
            }
        }

        ZyrEntity Somebody(uint uid)
        {
            var one = new SceneObject("somebody").Add<ZyrEntity>();
            one.RefObjId = Names.Objects.ManEast;
            one.Equipment.Add(Names.Objects.FineSword);
            one.Init(uid, SpawnKind.Player, "Somebody", null, ZyrActors.BuildCharacter(data, one));
            return one;
        }
    }

    static bool Wears(ZyrEntity one, uint item) => ZyrActors.Wears(one.Model!, item, 0);
}
