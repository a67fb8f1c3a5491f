/*
 * Shows damage numbers and words over whoever is hit, in one of two ways. SpawnHit drops hits that
 * are not to be shown, then adds a Number to a list when the atlas is ready, or hands a finished
 * string to Spawn, which makes a scene object for each text. LateUpdate ages both lists and takes
 * out what is over; Build then puts the remaining numbers into one mesh, projected through the
 * main camera. The component is made on first need by the Instance property, and ClearAll ends it
 * by destroying its canvas.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;
using Hit = ZyrMobile.Net.Hit;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The numbers over those who are hit, all drawn at once below the names. Without the game's pictures for them they are
/// plain texts.
/// </summary>
[UpdateOrder(late: FrameOrder.HitNumbers)]
public sealed partial class ZyrFloatingText : Graphic
{
    /// <summary>Seconds of a plain text.</summary>
    public const float Life = 1.2f;
    public const int MaxLiveHits = HitNumber.Most;

    /// <summary>
    /// With Life, TextFadeFrom bounds the fade of a plain text: opaque until 0.6 s, half at 0.9 s,
    /// gone at 1.2 s.
    /// </summary>
    const float TextRise = 14, TextFadeFrom = 0.6f, TextSpread = 3, TextHeight = 7, UsualHeight = 20;
    const byte CriticalFlag = 2;

    static ZyrFloatingText? instance;

    /// <summary>
    /// SpawnHit adds nothing once MaxLiveHits are in it, so the list does not outgrow this first
    /// capacity.
    /// </summary>
    readonly List<Number> numbers = new(MaxLiveHits);
    readonly List<PlainText> texts = [];

    /// <summary>
    /// Goes through the field and not through Instance, so that asking for the count does not
    /// create the canvas.
    /// </summary>
    public static int ShownCount => instance.Lives() ? instance.numbers.Count + instance.texts.Count : 0;

    /// <param name="argb">0xAARRGGBB</param>
    /// <param name="ignore">The hit ignored the defence.</param>
    /// <param name="dllStyle">The damage style that a server can choose.</param>
    /// <param name="down">It sinks.</param>
    /// <param name="height">Above the place.</param>
    public static void SpawnHit(Vector3 objectPosition, Hit hit, uint argb, bool ignore, bool dllStyle, bool down, float height)
    {
        if (!HitNumber.IsShown(hit))
            return;
        // Without a picture for the label the hit is handled as an ordinary one, so the flag below
        // is not set either.
        ignore &= HitAtlas.HasIgnoreLabel;
        // The bit has to be set before Mode reads the hit, as it takes part in the choice of mode.
        // Only this local copy changes.
        if (ignore)
            hit = hit with { DamageFlags = (byte)(hit.DamageFlags | CriticalFlag) };
        var mode = HitNumber.Mode(hit);
        var damage = HitNumber.HasDigits(hit) ? hit.Damage : 0;
        var at = objectPosition + new Vector3(0, float.IsFinite(height) ? height : UsualHeight, 0);
        if (!HitAtlas.Ready)
        {
            // A word for the mode wins over the digits. Digits are grouped in the same way in
            // every language: 12345 becomes "12,345".
            var text = HitNumber.Word(mode) ?? damage.ToString("N0", CultureInfo.InvariantCulture);
            Spawn(at, text, HudKit.Argb(argb), mode == HitNumber.Critical ? HitNumber.CriticalDigit.Height / HitNumber.PlainDigit.Height : 1);
        }
        else if (Instance.numbers.Count < MaxLiveHits)
            Instance.numbers.Add(new(at, mode, damage, argb, ignore, dllStyle, down, 0));
    }

    /// <summary>Shows a plain text.</summary>
    public static void Spawn(Vector3 position, string? text, Vector4 color, float scale)
    {
        // At the limit the new text is dropped; those already shown run to their end.
        if (Instance.texts.Count >= MaxLiveHits)
            return;
        var place = new SceneObject("Damage");
        // Up to 3 units of chance along X and Z keep texts over the same body from lying exactly
        // on each other.
        place.Transform.Position = position + new Vector3(Around(), 0, Around());
        place.Add<SceneText>(made => (made.Text, made.Font, made.Height, made.Bold, made.Color, made.Alignment) =
            (text ?? "", ZyrUi.Font, TextHeight * scale, true, color, Alignment.LowerCenter));
        Instance.texts.Add(new(place.Get<SceneText>()!, color, 0));

        static float Around() => (Random.Shared.NextSingle() * 2 - 1) * TextSpread;
    }

    /// <returns>How many there were.</returns>
    public static int ClearAll()
    {
        // Counted before the destruction, as ShownCount is 0 once the instance is gone.
        var shown = ShownCount;
        if (instance.Lives())
            instance.Canvas!.Owner.Destroy();
        return shown;
    }

    static ZyrFloatingText Instance
    {
        get
        {
            // A destroyed instance fails this test, so the next hit after ClearAll builds a new
            // canvas.
            if (instance.Lives())
                return instance;
            var canvas = ZyrUi.CreateCanvas("Hit numbers");
            (canvas.SortingOrder, canvas.TakesTouches) = (ZyrNameplates.BelowWindows - 1, false);
            return instance = ZyrUi.Fill(ZyrUi.Rect((UiRect)canvas.Transform, "Numbers")).Owner.Add<ZyrFloatingText>(static all => all.TakesTouches = false);
        }
    }

    protected override Texture? DrawnTexture => HitAtlas.Texture;

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.FloatingText);
        MoveTexts();
        // Nothing is marked while the list is empty. The frame that drops the last number still
        // gets past here, so the mesh is built once more without it.
        if (numbers.Count == 0)
            return;
        MarkMesh();
        var all = CollectionsMarshal.AsSpan(numbers);
        // Closes the gaps in place and keeps the order: if the second and fourth of five are over,
        // the others move to slots 0 to 2 and the last two slots are cut off. kept never passes
        // the number being read, so no unread one is overwritten.
        var kept = 0;
        foreach (ref var number in all)
        {
            number.Age += Clock.Delta;
            // A number that is fully transparent stays while it is younger than SeenSeconds, as it
            // may still have to appear.
            if (Frame(number, out var alpha, out _, out _) && (alpha > 0 || number.Age < HitNumberMotion.SeenSeconds))
                all[kept++] = number;
        }
        numbers.RemoveRange(kept, numbers.Count - kept);
    }

    protected override void Build(UiMesh mesh)
    {
        if (Cameras.Main is not { } camera)
            return;
        var area = SnappedArea;
        // Turns screen pixels into lengths of the drawing area: an area 960 wide on a camera of
        // 1920 pixels gives 0.5, so an offset of 40 pixels moves a number by 20.
        var unit = area.Width / Math.Max(1, camera.PixelWidth);
        foreach (ref readonly var number in CollectionsMarshal.AsSpan(numbers))
        {
            var seen = camera.ToViewport(number.Origin);
            // seen.Z is the depth before the camera; without this test, places behind it would be
            // projected too.
            if (seen.Z > camera.Near && seen.Z < camera.Far && Frame(number, out var alpha, out var scale, out var offset))
                HitAtlas.Add(mesh, number, alpha, new Vector2(area.X + seen.X * area.Width, area.Y + seen.Y * area.Height - offset * unit), scale * unit);
        }
    }

    /// <summary>False once it is over. Lengths are pixels of the screen.</summary>
    static bool Frame(in Number number, out byte alpha, out Vector2 scale, out float offset)
    {
        var (width, height) = Cameras.Screen;
        var goesOn = HitNumberMotion.Frame(number.Age, number.Mode, width, height, number.DllStyle, number.Down, out alpha, out var scaleX, out var scaleY, out offset);
        scale = new(scaleX, scaleY);
        return goesOn;
    }

    void MoveTexts()
    {
        // Runs backwards, because RemoveAt moves only entries that have been handled already.
        for (var i = texts.Count - 1; i >= 0; i--)
        {
            var (text, color, age) = texts[i];
            age += Clock.Delta;
            if (age >= Life)
            {
                text.Owner.Destroy();
                texts.RemoveAt(i);
                continue;
            }
            // The entry is an immutable value, so the new age has to be written back to the list.
            texts[i] = new(text, color, age);
            text.Transform.Position += new Vector3(0, Clock.Delta * TextRise, 0);
            if (Cameras.Main is { } camera)
                text.Transform.Rotation = camera.Transform.Rotation;
            text.Color = color with { W = 1 - Math.Clamp((age - TextFadeFrom) / (Life - TextFadeFrom), 0, 1) };
        }
    }

    protected override void Destroyed()
    {
        // The plain texts are scene objects of their own and not below the canvas, so they have to
        // be destroyed one by one.
        foreach (var (text, _, _) in texts)
            if (text.Lives())
                text.Owner.Destroy();
    }

    internal record struct Number(Vector3 Origin, byte Mode, uint Damage, uint Argb, bool Ignore, bool DllStyle, bool Down, float Age);

    readonly record struct PlainText(SceneText Text, Vector4 Color, float Age);
}
