using ZyrMobile.Engine.Drawing;
using ZyrMobile.Practice.Art;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Rendering;

[Collection("engine")]
public sealed class ModelTests : IDisposable
{
    readonly ModelStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void AfterAnUpdateEverythingIsReadAnew()
    {
        var before = Read();
        Assert.All(before.Zip(Read()), static pair => Assert.Same(pair.First, pair.Second));
        ClientFiles.Reload();
        Assert.All(before.Zip(Read()), static pair => Assert.NotSame(pair.First, pair.Second));

        static object[] Read()
        {
            var man = ZyrResources.Bsr(Names.Models.Man);
            return [man, ZyrResources.Skeleton(man.SkeletonPath!)!, ZyrResources.MaterialSet(man.MaterialSets[0].Path)!, ZyrAnimationCache.Get(man.Animations[0])!,
                ZyrMeshCache.Info(man.Meshes[0].Path)!, ZyrUiTextures.Get(ZyrUiTextures.If("ifcommon", "com_button.ddj"))!, TradeUi.TooltipData, ZyrNameplates.FortressPictures];
        }
    }

    [Fact]
    public void ClothesHideTheBodyBelowThemAndComeOffAgain()
    {
        var man = ZyrActors.BuildShared(Names.Models.Man);
        var other = ZyrActors.BuildShared(Names.Models.Man);
        int Shown(ZyrModel model) => model.BaseParts.Count(static part => part!.IsEnabled);
        var all = Shown(man);

        var jerkin = ZyrEquipment.Equip(man, Names.Models.ManJerkin)!;
        var sword = ZyrEquipment.Equip(man, Names.Models.Sword)!;
        Assert.Equal(all - 1, Shown(man));
        Assert.Equal(all, Shown(other)); // A copy of the same template.
        Assert.NotNull(man.TrailStart[0]);

        man.ShowWeapon(false);
        Assert.False(sword.Renderers[0].Owner.IsActive);
        Assert.True(jerkin.Renderers[0].Owner.IsActive);

        ZyrEquipment.Unequip(man, jerkin);
        Assert.Equal(all, Shown(man));
        Assert.True(jerkin.Renderers[0].Gone);
        Assert.Empty(stage.Warnings);
    }

    [Fact]
    public void ThingsInHandFollowTheHand()
    {
        var man = ZyrActors.BuildShared(Names.Models.Man);
        ZyrEquipment.Equip(man, Names.Models.Sword);
        man.Play(Names.Motions.Attack1, true);
        var hand = man.Skeleton!.Bones[Names.Bones.RightHand];
        for (var i = 0; i < 5; i++)
        {
            stage.Frames();
            Assert.InRange(Vector3.Distance(hand.Transform.Position, man.TrailStart[0]!.Transform.Position), 0, 4);
        }
        Assert.True(Vector3.Distance(man.TrailStart[0]!.Transform.Position, man.TrailEnd[0]!.Transform.Position) > 5);
    }

    [Fact]
    public void ACharacterIsDressedFromTheTables()
    {
        var data = GameData.Load(ClientFiles.Files);
        var clothes = Names.Objects.ClothesOf(west: false, woman: true);
        uint[] equipment = [clothes, clothes + 1, clothes + 2, Names.Objects.Bow];
        var woman = ZyrActors.BuildCharacter(data, Names.Objects.WomanEast, equipment);
        Assert.Equal("bow", woman.WeaponGroup);
        Assert.All(equipment, item => Assert.True(ZyrActors.Wears(woman, item, ZyrEquipment.LayerBody)));
        Assert.True(woman.Play(Names.Motions.Attack1, false));

        // Other clothes take the place of those that go; the rest stays on.
        var boots = woman.Pieces.Find(piece => piece.ItemId == clothes + 2);
        ZyrActors.Redress(woman, data, new ActorLook(Names.Objects.WomanEast, [clothes + 2, Names.Objects.Sword]));
        Assert.Equal([clothes + 2, Names.Objects.Sword], woman.Pieces.Select(static piece => piece.ItemId));
        Assert.Same(boots, woman.Pieces[0]);
        Assert.Equal("sword", woman.WeaponGroup);

        // A rider puts his weapon away, but sits as one who has it.
        var rider = ZyrActors.BuildCharacter(data, new ActorLook(Names.Objects.WomanEast, equipment) { Riding = true });
        Assert.False(ZyrActors.Wears(rider, Names.Objects.Bow, ZyrEquipment.LayerBody));
        Assert.Equal("bow", rider.WeaponGroup);

        Assert.Throws<InvalidOperationException>(() => ZyrActors.BuildCharacter(data, 999_999));
        woman.Owner.Destroy();
        rider.Owner.Destroy();
        ZyrAssetSweep.Run();
        Assert.Equal(0, ZyrActors.TemplateCount);
    }

    [Fact]
    public void WhatIsMissingLeavesAStandInAndOneWarning()
    {
        var good = ZyrResources.Bsr(Names.Models.Rock).Meshes[0].Path;
        var model = new BsrResource { Name = "torn", SkeletonPath = @"prim\skel\none.bsk" };
        model.Meshes.AddRange([new(@"prim\mesh\none.bms", 0, false), new(good, 0, false)]);
        model.MaterialSets.Add(new(0, @"prim\mtrl\none.bmt"));
        var path = ModelStage.Write(@"res\test\torn.bsr", ModelFiles.Bsr(model));

        foreach (var _ in (int[])[1, 2])
        {
            var built = ZyrModelBuilder.BuildResource(path);
            Assert.Null(built.BaseParts[0]);
            Assert.Equal(ZyrModelBuilder.FallbackMaterial(), built.BaseParts[1]!.Material);
            Assert.False(built.Play(0, true));
            stage.Frames();
        }
        Assert.Equal(4, stage.Warnings.Count); // Skeleton, materials, mesh, and the material that the other mesh wants.
        Assert.Throws<FileNotFoundException>(() => ZyrModelBuilder.BuildResource(@"res\test\none.bsr"));
        Assert.Null(ZyrEquipment.Equip(ZyrActors.BuildShared(Names.Models.Man), @"res\test\none.bsr"));
    }

    /// <summary>Whoever has no body can't be chosen among the characters.</summary>
    [Theory]
    [InlineData(Names.Models.ManJerkin, true)]
    [InlineData(Names.Models.Sword, false)]
    public void ADamagedThingIsLeftOutAndItsWearerStays(string thing, bool materials)
    {
        var damaged = ModelStage.Write(@"prim\test\damaged", new byte[7]);
        var worn = ZyrResources.Bsr(thing);
        var model = new BsrResource { Name = "damaged", SkeletonPath = materials ? worn.SkeletonPath : damaged };
        model.Meshes.AddRange(worn.Meshes);
        model.MaterialSets.Add(new(0, materials ? damaged : worn.MaterialSets[0].Path));
        var man = ZyrActors.BuildShared(Names.Models.Man);
        Assert.Null(ZyrEquipment.Equip(man, ModelStage.Write($@"res\test\damaged{materials}.bsr", ModelFiles.Bsr(model))));
        Assert.Empty(man.Pieces);
        Assert.Single(stage.Warnings);
    }

    [Fact]
    public void ModelsShowByDayAndNightAndFadeAway()
    {
        var man = ZyrActors.BuildShared(Names.Models.Man);
        Shader.Globals.Set("_ZyrObjectLightDir", new Vector4(0.7f, 0.7f, 0, 0));

        float Brightness(float light)
        {
            Shader.Globals.Set("_ZyrLightAmbient", new Vector4(light, light, light, 1));
            Shader.Globals.Set("_ZyrLightDiffuse", new Vector4(light, light, light, 1));
            return stage.Look().Sum(static color => color.Length());
        }

        var (night, day) = (Brightness(0.2f), Brightness(0.7f));
        Assert.True(day > night * 2 && night > 0, $"{night} by night, {day} by day");
        Assert.Empty(stage.Warnings);

        var own = man.BaseParts[0]!.Material;
        ZyrModelAlpha.Set(man, 0.5f);
        Assert.NotEqual(own, man.BaseParts[0]!.Material);
        // What is put on later fades, too.
        man.BaseParts[0]!.SetMaterial(0, own);
        man.ApplyOcclusion();
        Assert.NotEqual(own, man.BaseParts[0]!.Material);
        Assert.InRange(Brightness(0.7f), day * 0.35f, day * 0.7f);
        ZyrAssetSweep.Run();
        ZyrModelAlpha.Set(man, 1);
        Assert.Equal(own, man.BaseParts[0]!.Material);
        Assert.InRange(Brightness(0.7f), day * 0.98f, day * 1.02f);
    }

    [Fact]
    public void SweepsFreeWhatNobodyShows()
    {
        var wolf = ZyrModelBuilder.BuildResource(Names.Models.Wolf);
        ZyrAssetSweep.Run();
        var (meshes, textures) = (ZyrMeshCache.Count, ZyrTextureCache.Count);
        Assert.True(meshes > 0 && textures > 0);
        Assert.Equal("freed 0 meshes, 0 materials, 0 textures", ZyrAssetSweep.Run());
        wolf.Owner.Destroy();
        ZyrAssetSweep.Run();
        Assert.Equal((0, 0), (ZyrMeshCache.Count, ZyrTextureCache.Count));
        Assert.NotNull(ZyrModelBuilder.BuildResource(Names.Models.Wolf).BaseParts[0]);
    }

    [Fact]
    public void ASweepLeavesWhatWasReadForThoseWhoAreAboutToCome()
    {
        ZyrResources.Prefetch(Names.Models.Wolf, ClientFiles.Files);
        ZyrAssetSweep.Run();
        var reads = 0;
        ClientFiles.Files.Reading = (_, _, _) => reads++;
        ZyrModelBuilder.BuildResource(Names.Models.Wolf).Owner.Destroy();
        Assert.Equal(0, reads);

        // Who never comes gives it back with the next one.
        ZyrAssetSweep.Run();
        ZyrResources.Prefetch(Names.Models.Wolf, ClientFiles.Files);
        ZyrAssetSweep.Run();
        ZyrAssetSweep.Run();
        reads = 0;
        ZyrModelBuilder.BuildResource(Names.Models.Wolf);
        ClientFiles.Files.Reading = null;
        Assert.InRange(reads, 2, int.MaxValue);
    }

    [Fact]
    public void CapesMoveByThemselvesUnlessThePlayerWantsThemStill()
    {
        var man = ZyrActors.BuildShared(Names.Models.Man);
        man.Transform.LocalRotation = Space.Turn(0, 180, 0);
        var glow = new ItemGlowRow(1, 0, 0, @"prim\mtrl\item\glow_soft.ddj", 4, 7, 1, 1, 1, 1, 1, 1, 0, false);
        var cape = ZyrEquipment.Equip(man, Names.Models.Cape, glow: glow)!.Renderers[0];
        var cloth = cape.Owner.Get<ZyrClothSkinned>()!;
        // Whoever rages is larger; his cape hangs all the same.
        man.Transform.LocalScale = new(1.15f);
        stage.Frames(20);
        Assert.InRange(cloth.ClothRenderer.Mesh!.Bounds.Max.Y, 14, 17);
        Assert.EndsWith("+glow", cloth.ClothRenderer.Materials[0]!.Name); // A strengthened one shines where it moves, too.
        Assert.True(cloth.Steps > 5 && cloth.ClothRenderer.IsEnabled);
        var (stiff, steps) = (cape.Mesh!.IndexCount, cloth.Steps);
        try
        {
            ZyrCloth.On = false;
            stage.Frames(5);
            Assert.False(cloth.ClothRenderer.IsEnabled);
            Assert.Equal(steps, cloth.Steps);
            Assert.Equal(stiff + cloth.ClothRenderer.Mesh!.IndexCount, cape.Mesh.IndexCount); // Nothing of it is missing.
        }
        finally
        {
            ZyrCloth.On = true;
        }
    }

    [Fact]
    public void AStouterBodyKeepsItsSkeleton()
    {
        var man = ZyrActors.BuildShared(Names.Models.Man);
        var (skeleton, arm) = (man.Skeleton!, man.Skeleton!.NumberOf("Bip01 L UpperArm"));
        var (places, skin) = (skeleton.Rig.Places.ToArray(), skeleton.Rig.SkinOf(arm));
        ZyrBodyShape.ApplyVolume(man, 4f);
        Assert.True(skeleton.Rig.SkinOf(arm).GetDeterminant() > 1.2f * skin.GetDeterminant());
        Assert.Equal(places, skeleton.Rig.Places.ToArray());
        ZyrBodyShape.ApplyVolume(man, 2f, force: true);
        Assert.Equal(skin, skeleton.Rig.SkinOf(arm));
    }
}
