using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>The player's figures and what they wear.</summary>
public static class People
{
    static readonly string[] BodyMeshes = ["head", "torso", "hands", "legs", "feet"];
    // Equipment slots of the meshes above; the head is never hidden.
    const uint Chest = 1, Hands = 3, Legs = 4, Feet = 5;

    public static void Write(ModelKit kit)
    {
        Body(kit, HumanBuild.Man, Names.Models.Man);
        Body(kit, HumanBuild.Lady, Names.Models.Woman);
        Dress(kit, HumanBuild.Man, Names.Models.ManJerkin, Names.Models.ManTrousers, Names.Models.ManBoots);
        Dress(kit, HumanBuild.Lady, Names.Models.WomanJerkin, Names.Models.WomanTrousers, Names.Models.WomanBoots);
    }

    static void Body(ModelKit kit, HumanBuild build, string path)
    {
        var rig = build.Rig();
        var body = new Sculpture("skin") { BoneNames = rig.Names, Density = 30 };
        new Clothes(new(build, rig)).Underclothes(body);
        var model = new BsrResource
        {
            Name = build.Name,
            GeneralB = build.Woman ? 1u : 0,
            Attachable = new(0, 0, [new(Chest, 1), new(Hands, 2), new(Legs, 3), new(Feet, 4)]),
        };
        kit.Animate(path, model, rig, new HumanMotions(rig, build).All());
        kit.Painted(path, body, model, BodyMeshes);
    }

    static void Dress(ModelKit kit, HumanBuild build, string jerkin, string trousers, string boots)
    {
        var rig = build.Rig();
        var shape = new HumanShape(build, rig);
        var clothes = new Clothes(shape);
        void Item(string path, uint slot, Action<Sculpture> make)
        {
            var item = new Sculpture("cloth") { BoneNames = rig.Names, LargestPicture = 256 };
            make(item);
            kit.Painted(path, item, new() { Attachable = new(0, 1, [new(slot, 0)]) });
        }

        var woman = build.Woman;
        Item(jerkin, Chest, item => clothes.Jerkin(item, woman ? Dye.Wine : Dye.Moss, Dye.Brass, woman ? 6.9f : 7.7f));
        Item(trousers, Legs, item => clothes.Trousers(item, woman ? Brush.Rgb(0x6B5A50) : Brush.Rgb(0x6E5A44)));
        Item(boots, Feet, item => clothes.Boots(item, woman ? Brush.Rgb(0x6A4630) : Brush.Rgb(0x54392A)));
    }
}
