/*
 * Makes the models of the player's bodies, of the clothes that can be put on them, and of
 * neighbours whose clothes are part of the body. Each model starts as a Sculpture with the bone
 * names of a build's rig; Clothes fills it with shapes, and ModelKit writes it. Bodies and clothes
 * are joined by slot numbers: a body tells which of its meshes belongs to a slot, and a garment
 * names the slot it fills. Much of the work runs in parallel, with the kit as the object that the
 * threads share.
 */
using System.Numerics;
using ZyrMobile.Formats;
using ZyrMobile.Practice.Sounds;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Art;

/// <summary>The player's figures and what they wear.</summary>
public static class People
{
    /// <summary>
    /// The order counts: Bodies refers to these meshes by index when it ties them to slots, torso 1
    /// to feet 4.
    /// </summary>
    static readonly string[] BodyMeshes = ["head", "torso", "hands", "legs", "feet"];
    // Equipment slots of the meshes above; the head is never hidden.
    const uint Chest = 1, Hands = 3, Legs = 4, Feet = 5;

    /// <summary>One looks into sleeves and under hems, and sees an apron from behind.</summary>
    const uint Cloth = BmtMaterial.BothFaces;

    public static void Write(ModelKit kit)
    {
        Bodies(kit, HumanBuild.Men, Names.Models.Man);
        Bodies(kit, HumanBuild.Ladies, Names.Models.Woman);
        Dress(kit, HumanBuild.Man, Names.Models.ManJerkin, Names.Models.ManTrousers, Names.Models.ManBoots);
        Dress(kit, HumanBuild.Lady, Names.Models.WomanJerkin, Names.Models.WomanTrousers, Names.Models.WomanBoots);
        Coat(kit, HumanBuild.Man, Names.Models.ManCoat, Dye.Teal, Dye.Linen, 5.6f);
        Coat(kit, HumanBuild.Lady, Names.Models.WomanCoat, Dye.Teal, Dye.Linen, 5.6f);
        Mail(kit, HumanBuild.Man, Names.Models.ManMail);
        Mail(kit, HumanBuild.Lady, Names.Models.WomanMail);
        Robe(kit, HumanBuild.Man, Names.Models.ManRobe);
        Robe(kit, HumanBuild.Lady, Names.Models.WomanRobe);
        // These cuts have only trousers and boots made here. The factors 0.8 and 0.65 are those of
        // a whole Wardrobe set, so single pieces and sets of one dye match.
        foreach (var build in new[] { HumanBuild.Man, HumanBuild.Lady })
            foreach (var (cut, dye) in Wardrobe.BeginnersCuts)
            {
                Piece(kit, build, Names.Models.Matching(build.Woman, "LEGS", cut), Legs, 16, (clothes, item) => clothes.Trousers(item, "trousers", Brush.Rgb(dye) * 0.8f));
                Piece(kit, build, Names.Models.Matching(build.Woman, "FEET", cut), Feet, 16, (clothes, item) => clothes.Boots(item, "boots", Brush.Rgb(dye) * 0.65f));
            }
        foreach (var (side, man, woman) in Names.Models.Uniforms)
        {
            // Side 0 is blue and side 3 red; any other number falls to yellow.
            var color = side switch { 0 => Brush.Rgb(0x2F5FA8), 3 => Brush.Rgb(0xA8322C), _ => Brush.Rgb(0xC79A2C) };
            Coat(kit, HumanBuild.Man, man, color, Dye.Linen, 6.9f);
            Coat(kit, HumanBuild.Lady, woman, color, Dye.Linen, 6.9f);
        }
        // Each set is made once for the man and once for the lady. Every call makes its own
        // sculptures, but the kit is used from several threads at once and has to bear that.
        Parallel.ForEach(Wardrobe.All.SelectMany(static set => new[] { (set, HumanBuild.Man), (set, HumanBuild.Lady) }), each => Dress(kit, each.Item2, each.set));
    }

    /// <summary>People who always wear the same.</summary>
    public static void WriteNeighbours(ModelKit kit)
    {
        // All garments go into the one mesh "body" together with head and hands. There are no
        // slots, so nothing can be taken off or exchanged.
        Neighbour(kit, HumanBuild.Smith, Names.Models.Smith, (clothes, body) =>
        {
            clothes.Shirt(body, "body", Brush.Rgb(0xB9A587), 0.62f);
            clothes.Trousers(body, "body", Brush.Rgb(0x4E4740));
            clothes.Boots(body, "body", Brush.Rgb(0x3E2E24));
            clothes.Apron(body, "body", Brush.Rgb(0x6E4A30), 13.4f, 5.8f, true);
            clothes.Belt(body, "body", 10.35f, 0.42f);
        });
        Neighbour(kit, HumanBuild.Innkeeper, Names.Models.Innkeeper, (clothes, body) =>
        {
            clothes.Shirt(body, "body", Dye.Linen, 0.72f);
            clothes.Bodice(body, "body", Brush.Rgb(0x3F6670), Dye.Brass);
            clothes.Gown(body, "body", Brush.Rgb(0x35545E));
            clothes.Apron(body, "body", Brush.Rgb(0xE9E0CE), 10.6f, 4.4f, false);
            clothes.Boots(body, "body", Brush.Rgb(0x5A3E2A));
        });
        Neighbour(kit, HumanBuild.Man, Names.Models.Robber, (clothes, body) =>
        {
            clothes.Shirt(body, "body", Brush.Rgb(0x33302F), 0.7f);
            clothes.Trousers(body, "body", Brush.Rgb(0x4A2A26));
            clothes.Boots(body, "body", Brush.Rgb(0x2B211C));
            clothes.Belt(body, "body", 10.35f, 0.24f);
        }, static motions => motions.Mounted());
        Neighbour(kit, HumanBuild.Man, Names.Models.Watchman, (clothes, body) =>
        {
            clothes.Mail(body, "body");
            clothes.Trousers(body, "body", Brush.Rgb(0x43484F));
            clothes.Boots(body, "body", Brush.Rgb(0x33291F));
        }, static motions => motions.Unarmed());
    }

    /// <summary>
    /// Without moves the figure gets the standing motions. Otherwise moves picks them from the
    /// HumanMotions made here for this build's rig.
    /// </summary>
    static void Neighbour(ModelKit kit, HumanBuild build, string path, Action<Clothes, Sculpture> dress, Func<HumanMotions, IEnumerable<Motion>>? moves = null)
    {
        var rig = build.Rig();
        var body = new Sculpture("skin") { BoneNames = rig.Names, Density = 30, IsThinned = true };
        var clothes = new Clothes(new(build, rig));
        clothes.Head(body, "body");
        clothes.Hands(body, "body");
        // The garments are added to the same sculpture as head and hands, so the model is painted
        // and written as one piece.
        dress(clothes, body);
        var model = new BsrResource { Name = build.Name, GeneralB = build.Woman ? 1u : 0 };
        var motions = new HumanMotions(rig, build);
        // Must come before Painted, which writes the model: Animate fills in the skeleton and the
        // motions.
        kit.Animate(path, model, rig, moves?.Invoke(motions) ?? motions.Standing());
        kit.Painted(path, body, model, materialFlags: Cloth);
    }

    /// <summary>Bodies that differ by face and hair, and move by the same files.</summary>
    static void Bodies(ModelKit kit, HumanBuild[] figures, string path)
    {
        // The first figure's rig serves all of them, so the array must not be empty. HumanShape
        // divides joint places by each build's own Height; figures of different heights in one
        // array would not fit their joints.
        var rig = figures[0].Rig();
        var moving = new BsrResource();
        // The motions are made once, into a model that only collects them. Each figure below takes
        // over the results, so this has to be finished before the loop starts.
        kit.Animate(path, moving, rig, new HumanMotions(rig, figures[0]).All());
        Parallel.For(0, figures.Length, number =>
        {
            var build = figures[number];
            var body = new Sculpture("skin") { BoneNames = rig.Names, Density = 30, IsThinned = true };
            new Clothes(new(build, rig)).Underclothes(body);
            // Pairs of slot and index in BodyMeshes. The head has index 0 and no slot, so no
            // garment replaces it.
            var model = new BsrResource
            {
                Name = build.Name,
                GeneralB = build.Woman ? 1u : 0,
                Attachable = new(0, 0, [new(Chest, 1), new(Hands, 2), new(Legs, 3), new(Feet, 4)]),
                SkeletonPath = moving.SkeletonPath,
            };
            // Each model gets lists of its own, but the entries in them are shared between
            // threads: change none of them from here on.
            model.Animations.AddRange(moving.Animations);
            model.AnimationGroups.AddRange(moving.AnimationGroups);
            RaiseDust(model);
            // Sounds are worked out from the model, so motions and dust must be in it by now.
            kit.Painted(Names.Models.Figure(path, number), body, model, BodyMeshes, sounds: WorldSounds.Of(model));
        });
    }

    /// <summary>Each step of a run whirls up some dust.</summary>
    static void RaiseDust(BsrResource model)
    {
        // The first group has to hold a run, or the next line fails on null.
        var run = model.AnimationGroups[0].Entries.Find(static entry => entry.Type == Names.Motions.Run)!;
        var dust = new BsrParticleSet { List = BsrParticleSet.MotionList, AnimType = (int)run.Type, Group = model.AnimationGroups[0].Name };
        // One particle for each event of type 2, at that event's time, and all of them in a single
        // Mods entry: a run with two such events gets two clouds.
        dust.Mods.Add([.. run.Events.Where(static each => each.Type == 2).Select(static step => new BsrParticle { Flag = 1, Path = Names.Effects.Dust, Unk0 = step.Time })]);
        model.ParticleSets.Add(dust);
    }

    static void Coat(ModelKit kit, HumanBuild build, string path, Vector3 color, Vector3 trim, float hem) =>
        Coat(kit, build, path, density: 16, (clothes, item) => clothes.Jerkin(item, "jerkin", color, trim, hem));

    static void Coat(ModelKit kit, HumanBuild build, string path, int density, Action<Clothes, Sculpture> make) => Piece(kit, build, path, Chest, density, make);

    /// <summary>
    /// The common way for a single garment: one sculpture, one mesh, and a slot that points to mesh
    /// 0, the only one there is. Coats, mail and robes come here with the Chest slot.
    /// </summary>
    static void Piece(ModelKit kit, HumanBuild build, string path, uint slot, int density, Action<Clothes, Sculpture> make)
    {
        var rig = build.Rig();
        var item = new Sculpture("cloth") { BoneNames = rig.Names, Density = density, IsThinned = true };
        make(new(new(build, rig)), item);
        kit.Painted(path, item, new() { Attachable = new(0, 1, [new(slot, 0)]) }, materialFlags: Cloth);
    }

    static void Mail(ModelKit kit, HumanBuild build, string path) => Coat(kit, build, path, density: 20, static (clothes, item) => clothes.Mail(item, "mail"));

    static void Robe(ModelKit kit, HumanBuild build, string path) =>
        Coat(kit, build, path, density: 20, static (clothes, item) => clothes.Robe(item, "robe", Brush.Rgb(0x5B3A66), Dye.Brass));

    static void Dress(ModelKit kit, HumanBuild build, string jerkin, string trousers, string boots)
    {
        var woman = build.Woman;
        // The paths go in the order jerkin, trousers, boots, which the last overload expects.
        Dress(kit, build, [jerkin, trousers, boots], woman ? Dye.Wine : Dye.Moss, Dye.Brass, JerkinHem(woman),
            woman ? Brush.Rgb(0x6B5A50) : Brush.Rgb(0x6E5A44), woman ? Brush.Rgb(0x6A4630) : Brush.Rgb(0x54392A), density: 26);
    }

    /// <summary>In the colour of its icons.</summary>
    static void Dress(ModelKit kit, HumanBuild build, Wardrobe set)
    {
        var color = Brush.Rgb(set.Dye);
        // Wardrobe.Pieces must give jerkin, trousers and boots in this order, since the paths are
        // read by index. The look decides trim and hem; trousers and boots are darker shades of
        // the one dye, so a channel of 0.5 becomes 0.4 and 0.325.
        Dress(kit, build, [.. Wardrobe.Pieces.Select(piece => set.ModelOf(piece, build.Woman))], color, set.Look == 0 ? Dye.Brass : Dye.Linen,
            set.Look switch { 0 => JerkinHem(build.Woman), 1 => 5.6f, _ => 6.9f }, color * 0.8f, color * 0.65f, density: 16);
    }

    static float JerkinHem(bool woman) => woman ? 6.9f : 7.7f;

    static void Dress(ModelKit kit, HumanBuild build, string[] paths, Vector3 color, Vector3 trim, float hem, Vector3 trousers, Vector3 boots, int density)
    {
        var rig = build.Rig();
        // One rig and one Clothes serve the three pieces, so they are cut to the same body. Each
        // piece still gets its own sculpture and its own file.
        var clothes = new Clothes(new(build, rig));
        Item(paths[0], Chest, item => clothes.Jerkin(item, "jerkin", color, trim, hem));
        Item(paths[1], Legs, item => clothes.Trousers(item, "trousers", trousers));
        Item(paths[2], Feet, item => clothes.Boots(item, "boots", boots));

        void Item(string path, uint slot, Action<Sculpture> make)
        {
            var item = new Sculpture("cloth") { BoneNames = rig.Names, Density = density, IsThinned = true };
            make(item);
            kit.Painted(path, item, new() { Attachable = new(0, 1, [new(slot, 0)]) }, materialFlags: Cloth);
        }
    }
}
