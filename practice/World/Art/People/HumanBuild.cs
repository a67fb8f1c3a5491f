/*
 * Describes people by proportions and colours, and turns such a description into a skeleton. The
 * static builds are the ready-made characters; variants are made with record copies, so they
 * differ just in the properties named. Rig() places bones at heights of the 18 unit figure and
 * multiplies them by Height, with Shoulders and Hips moving arms and legs sideways. Other code
 * finds the bones by name, so the names must stay in step with those lookups.
 */
using System.Numerics;

namespace ZyrMobile.Practice.Art;

/// <summary>Proportions and colours of a person; 1 is the man that all measures are taken from, 18 units high.</summary>
public sealed record HumanBuild
{
    public string Name { get; init; } = "";
    public bool Woman { get; init; }
    public float Height { get; init; } = 1;
    public float Shoulders { get; init; } = 1;
    public float Waist { get; init; } = 1;
    public float Hips { get; init; } = 1;
    /// <summary>
    /// Bust and Belly start from 0, as an addition to the plain figure, while the factors around
    /// them start from 1.
    /// </summary>
    public float Bust { get; init; }
    public float Limbs { get; init; } = 1;
    public float Belly { get; init; }
    /// <summary>
    /// Without a value this is Short, the first entry of the enum, which is what Man gets.
    /// </summary>
    public HairStyle Style { get; init; }
    public bool Beard { get; init; }
    public Vector3 Skin { get; init; } = Brush.Rgb(0xDFA982);
    public Vector3 Hair { get; init; } = Brush.Rgb(0x5F3C24);
    public Vector3 Eyes { get; init; } = Brush.Rgb(0x4A6B3C);

    /// <summary>
    /// Must stand above Men: static fields are set in the order of the text, and a copy made from a
    /// Man that is still null would throw. The same holds for Lady and Ladies.
    /// </summary>
    public static readonly HumanBuild Man = new() { Name = "man" };

    public static readonly HumanBuild Lady = new()
    {
        Name = "woman", Woman = true, Height = 0.955f, Shoulders = 0.84f, Waist = 0.8f, Hips = 1.04f, Bust = 0.42f, Limbs = 0.82f,
        Style = HairStyle.Braid, Skin = Brush.Rgb(0xEBBB98), Hair = Brush.Rgb(0xA0522A), Eyes = Brush.Rgb(0x3C6E86),
    };

    /// <summary>Faces and hair that new characters can have. All have the same measures, so that clothes and motions fit.</summary>
    public static readonly HumanBuild[] Men =
    [
        Man,
        Man with { Style = HairStyle.Fringe, Beard = true, Skin = Brush.Rgb(0xD9A07C), Hair = Brush.Rgb(0x8C857C), Eyes = Brush.Rgb(0x50708A) },
        Man with { Beard = true, Skin = Brush.Rgb(0x8F5E41), Hair = Brush.Rgb(0x2A1F1A), Eyes = Brush.Rgb(0x5A3A22) },
    ];

    /// <summary>
    /// The copies change hair style and colours but no measures, and they keep the name "woman".
    /// </summary>
    public static readonly HumanBuild[] Ladies =
    [
        Lady,
        Lady with { Style = HairStyle.Bob, Skin = Brush.Rgb(0x9C6A4B), Hair = Brush.Rgb(0x2C211D), Eyes = Brush.Rgb(0x5E4025) },
        Lady with { Style = HairStyle.Bun, Skin = Brush.Rgb(0xF0C9AC), Hair = Brush.Rgb(0xB8935A), Eyes = Brush.Rgb(0x4F7A4A) },
    ];

    /// <summary>
    /// Has measures of his own, so his pieces must be cut from his own build and do not fit the
    /// entries of Men.
    /// </summary>
    public static readonly HumanBuild Smith = new()
    {
        Name = "smith", Height = 1.02f, Shoulders = 1.1f, Waist = 1.18f, Hips = 1.06f, Limbs = 1.22f, Belly = 0.34f,
        Style = HairStyle.Fringe, Beard = true, Skin = Brush.Rgb(0xCF9670), Hair = Brush.Rgb(0x7A726B), Eyes = Brush.Rgb(0x5A4632),
    };

    public static readonly HumanBuild Innkeeper = new()
    {
        Name = "innkeeper", Woman = true, Height = 0.94f, Shoulders = 0.88f, Waist = 0.98f, Hips = 1.14f, Bust = 0.5f, Limbs = 0.94f, Belly = 0.12f,
        Style = HairStyle.Bun, Skin = Brush.Rgb(0xE8B592), Hair = Brush.Rgb(0x4A3226), Eyes = Brush.Rgb(0x6B4A2E),
    };

    /// <summary>The skeleton. It has the names that the game looks up and a few more to carry things.</summary>
    public Rig Rig()
    {
        // A new skeleton on each call. Each bone is added after its parent, and the directions
        // given as along are not scaled by Height.
        var rig = new Rig();
        void Bone(string name, string? parent, float x, float y, float z, Vector3? along = null) =>
            rig.Add(name, parent, new Vector3(x, y, z) * Height, along);

        Bone("Bip01", null, 0, 9.6f, 0);
        Bone("Bip01 Pelvis", "Bip01", 0, 9.6f, 0, Vector3.UnitY);
        Bone(Names.Bones.Spine, "Bip01", 0, 10.3f, 0.05f);
        Bone("Bip01 Spine", Names.Bones.Spine, 0, 11, 0.1f);
        Bone("Bip01 Spine1", "Bip01 Spine", 0, 12.7f, 0.15f);
        // Women alone have this bone, so a lookup must not expect it on a man.
        if (Woman)
            Bone("Bone01", "Bip01 Spine1", 0, 13.1f, -0.4f, -Vector3.UnitZ);
        Bone("Bip01 Neck", "Bip01 Spine1", 0, 14.8f, 0.2f);
        Bone("Bip01 Head", "Bip01 Neck", 0, 15.6f, 0.05f);
        foreach (var (side, x) in new[] { ("L", 1f), ("R", -1f) })
        {
            // Shoulders moves the joints at collarbone and upper arm, while the steps to forearm
            // and hand are fixed. With 0.84 the forearm sits at 1.596 + 1.9 = 3.496 instead of
            // 3.8: the shoulders are narrower, but the arm is as long.
            var arm = x * Shoulders;
            Bone($"Bip01 {side} Clavicle", "Bip01 Spine1", arm * 0.4f, 14.35f, 0.2f, new(x, 0, 0));
            Bone($"Bip01 {side} UpperArm", $"Bip01 {side} Clavicle", arm * 1.9f, 14.15f, 0.25f, new(x * 0.64f, -0.77f, 0));
            Bone($"Bip01 {side} Forearm", $"Bip01 {side} UpperArm", arm * 1.9f + x * 1.9f, 11.85f, 0.42f);
            Bone($"Bip01 {side} Hand", $"Bip01 {side} Forearm", arm * 1.9f + x * 3.55f, 9.75f, 0.1f);
            // A quarter of the hip factor reaches the legs: hips of 1.14 move them out by 1.035.
            var leg = x * (0.75f + 0.25f * Hips);
            Bone($"Bip01 {side} Thigh", "Bip01 Pelvis", leg * 0.95f, 9.2f, 0, -Vector3.UnitY);
            Bone($"Bip01 {side} Calf", $"Bip01 {side} Thigh", leg * 1.02f, 5.1f, -0.12f);
            Bone($"Bip01 {side} Foot", $"Bip01 {side} Calf", leg * 1.08f, 1.05f, 0.25f);
            Bone($"Bip01 {side} Toe0", $"Bip01 {side} Foot", leg * 1.12f, 0.3f, -1.15f);
        }
        return rig;
    }
}
