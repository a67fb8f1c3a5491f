using ZyrMobile.IO;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.World;

/// <summary>Looks that come and go without a change of clothes.</summary>
[Collection("engine")]
public sealed class LookTests : IDisposable
{
    static readonly string Aura = Names.Skills.Level(Names.Skills.HasteCode);

    readonly ModelStage stage = new();
    readonly GameData data = GameData.Load(ClientFiles.Files);

    public void Dispose()
    {
        (ZyrOptimizeCloth.InputsOf, ZyrOptimizeCloth.Data, ZyrHeadMark.SuitOf, ZyrHeadMark.HidePvpSwords) = (null, null, null, false);
        stage.Dispose();
    }

    [Fact]
    public void APieceOfTheHourHasEffectsWhileItIsWorn()
    {
        var man = Appear();
        var row = new VisualChangeRow { ConditionId = VisualChangeTable.ConditionTime, SkillName2 = Aura, SkillName3 = Aura };
        Assert.True(ZyrTimeLooks.HasConditions(row));
        Assert.False(ZyrTimeLooks.HasConditions(row with { SkillName2 = null, SkillName3 = null }));
        var deco = ZyrTimeLooks.Attach(data, man, row);
        Assert.Equal(1, Lasting(100));
        ZyrTimeLooks.Detach(data, man, row, deco, quiet: false);
        Assert.Equal(0, Lasting(100));
    }

    [Fact]
    public void ABoarsBreathComesFromItsSnout()
    {
        var boar = new SceneObject("boar").Add<ZyrEntity>(static one => one.RefObjId = Names.Objects.Boar);
        boar.Init(8, SpawnKind.Monster, "Boar", null, ZyrActors.BuildCharacter(data, Names.Objects.Boar));
        Assert.Equal(1, Lasting(2));
    }

    [Fact]
    public void WhoHasNoUniformInTheGameWearsHisOwnClothes()
    {
        data.VisualChanges = Uniforms(3);
        var man = Appear();
        var team = 0;
        ZyrOptimizeCloth.Data = data;
        ZyrOptimizeCloth.InputsOf = _ => new(1, (byte)team, false, 0, false, 0, 0, false, false, 0);
        ZyrOptimizeCloth.Spawned(man);
        Assert.Single(man.SkillLooks);
        team = 1;
        Assert.True(ZyrOptimizeCloth.Pick(man));
        Assert.Empty(man.SkillLooks);
        // The first one again.
        team = 0;
        Assert.True(ZyrOptimizeCloth.Pick(man));
        Assert.Single(man.SkillLooks);
        ZyrOptimizeCloth.Forget(man);
    }

    [Fact]
    public void ABossKeepsTheFormThatItCameIn()
    {
        var row = data.GetObject(Names.Objects.BoarKing)!;
        var king = new SceneObject("king").Add<ZyrEntity>(static one => one.RefObjId = Names.Objects.BoarKing);
        ZyrBossForm.Spawned(king, row, 1);
        king.Init(9, SpawnKind.Monster, "King", null, ZyrActors.BuildCharacter(data, king));
        var first = king.Model;
        // A cast that changes its body, but tells no other form.
        var change = new SkillAniSet { ActReady = [ModelChange.ActBefore] };
        ZyrBossForm.CastStarted(king, data.Skills!.Get(Names.Skills.Punch), change);
        ZyrBossForm.CastEnded(king, change);
        ZyrBossForm.Tick(data);
        Assert.NotSame(first, king.Model);
        Assert.Equal(row.Models![1], king.FormModelPath);
        ZyrBossForm.Clear();
    }

    [Fact]
    public void AThiefAmongTheMonstersKeepsHisClothes()
    {
        var row = data.GetObject(Names.Objects.Robber)!;
        (row.Type, row.DefaultSkills) = (new(0, 1, 1, 2, 1, 3), null);
        var thief = new SceneObject("thief").Add<ZyrEntity>(static one => one.RefObjId = Names.Objects.Robber);
        data.Items!.Get(Names.Objects.Sword)!.CodeName = "ITEM_CH_SWORD_01_A";
        ZyrPlayerLook.Put(data, thief, new() { Kind = SpawnKind.Monster, Ref = row, RefObjId = row.Id });
        thief.Init(9, SpawnKind.Monster, "Thief", null, ZyrActors.BuildCharacter(data, thief, skillLooks: true));
        uint[] Worn() => [.. thief.Model!.Pieces.Select(static piece => piece.ItemId).Order()];
        var worn = Worn();
        Assert.NotEmpty(worn);
        ZyrActors.RedressInPlace(data, thief, quiet: true);
        Assert.Equal(worn, Worn());
        ZyrActors.Rebuild(data, thief, "another body");
        Assert.Equal(worn, Worn());
    }

    [Fact]
    public void AMarkFloatsAboveItsBearersHead()
    {
        const string overlay = "SYSTEM_AGGRO_EFFECT", suit = "SYSTEM_BRENX_SUIT_BLUE";
        uint red = FreePvpProtocol.CapeMark(1), blue = FreePvpProtocol.CapeMark(3);
        foreach (var set in new[] { FreePvpProtocol.MarkSet(red)!, FreePvpProtocol.MarkSet(blue)!, overlay, suit })
            data.Effects.Rows[set] = data.Effects.Rows[Aura];
        var man = Appear();
        man.NameHeight = 22;
        ZyrHeadMark.Put(man, red, data);
        Assert.Equal((1, 20f), (Lasting(2), Mark()!.LocalPosition.Y));
        man.ScaleHeight(2, 1, 0);
        Assert.Equal((1, 40f), (Lasting(2), Mark()!.LocalPosition.Y));

        // Who wants to see no swords keeps what was there.
        ZyrHeadMark.HidePvpSwords = true;
        var shown = Mark();
        ZyrHeadMark.Put(man, blue, data);
        Assert.Same(shown, Mark());
        // The region's suits may come after the capes, and then are those of the capes that are worn now.
        ZyrHeadMark.SuitOf = (_, mark) => mark == blue ? suit : null;
        ZyrHeadMark.Refresh(man);
        Assert.NotSame(shown, Mark());
        Assert.Equal(1, Lasting(2));
        ZyrHeadMark.SuitOf = null;
        ZyrHeadMark.Refresh(man);
        Assert.Equal(0, Lasting(2));
        ZyrHeadMark.HidePvpSwords = false;

        ZyrHeadMark.PutOverlay(man, overlay, data);
        ZyrHeadMark.Put(man, 0, data);
        Assert.Equal(1, Lasting(2));
        ZyrHeadMark.PutOverlay(man, null, data);
        Assert.Equal(0, Lasting(2));

        Transform? Mark() => man.Owner.Children.FirstOrDefault(static part => part.Name == "head mark")?.Transform;
    }

    /// <summary>A table with one uniform.</summary>
    internal static VisualChangeTable Uniforms(int id)
    {
        var folder = Directory.CreateTempSubdirectory("kestrava-looks-").FullName;
        try
        {
            var line = new string[21];
            Array.Fill(line, "0");
            (line[0], line[3], line[5], line[19]) = ("1", $"{VisualChangeTable.ConditionOptimizeCloth}", $"{id}", Names.Models.ManJerkin);
            new PracticeFolder(folder).WriteText("Media", RefObjectTable.TextDataDir + "charactervisualchange.txt", string.Join('\t', line));
            using var files = GameFileSystem.Open(folder);
            return VisualChangeTable.Load(files);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>Effects that still go on after some frames.</summary>
    int Lasting(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            ZyrSystemDeco.Tick();
            stage.Frames();
        }
        var effects = new List<ZyrEffect>();
        Scene.Current.Collect(effects);
        return effects.Count(static effect => effect.Loop);
    }

    ZyrEntity Appear()
    {
        var man = new SceneObject("man").Add<ZyrEntity>(static one => one.RefObjId = Names.Objects.ManEast);
        man.Init(7, SpawnKind.Player, "Man", null, ZyrActors.BuildCharacter(data, Names.Objects.ManEast));
        return man;
    }
}
