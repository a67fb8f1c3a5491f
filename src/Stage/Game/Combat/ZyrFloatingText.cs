using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;
using Hit = ZyrMobile.Net.Hit;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The numbers over those who are hit. All of them are one mesh, laid out anew in each frame to face the camera. Without
/// the game's pictures for them they are plain texts.
/// </summary>
[UpdateOrder(late: LateOrder.HitNumbers)]
public sealed partial class ZyrFloatingText : Component
{
    /// <summary>Seconds of a plain text.</summary>
    public const float Life = 1.2f;
    public const int MaxLiveHits = 96;

    const float TextRise = 14, TextFadeFrom = 0.6f, TextSpread = 3, TextHeight = 7, UsualHeight = 20;
    /// <summary>Age at which a number that has faded is over.</summary>
    const float FadedAge = 1;
    const byte CriticalFlag = 2;

    static ZyrFloatingText? instance;

    readonly List<Number> numbers = new(MaxLiveHits);
    readonly List<PlainText> texts = [];
    readonly Mesh mesh = new("hit numbers");
    MeshRenderer? renderer;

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
        ignore &= HitAtlas.HasIgnoreLabel;
        if (ignore)
            hit = hit with { DamageFlags = (byte)(hit.DamageFlags | CriticalFlag) };
        var mode = HitNumber.Mode(hit);
        var damage = HitNumber.HasDigits(hit) ? hit.Damage : 0;
        var at = objectPosition + new Vector3(0, float.IsFinite(height) ? height : UsualHeight, 0);
        if (!HitAtlas.Ready)
        {
            var text = mode switch
            {
                HitNumber.Blocking => "Block",
                HitNumber.Resist => "Resist",
                _ => damage.ToString("N0", CultureInfo.InvariantCulture),
            };
            Spawn(at, text, new Vector4(argb >> 16 & 0xFF, argb >> 8 & 0xFF, argb & 0xFF, argb >> 24) / 255, mode == HitNumber.Critical ? 1.5f : 1);
        }
        else if (Instance.numbers.Count < MaxLiveHits)
            Instance.numbers.Add(new(at, mode, damage, argb, ignore, dllStyle, down, 0));
    }

    /// <summary>Shows a plain text.</summary>
    public static void Spawn(Vector3 position, string? text, Vector4 color, float scale)
    {
        if (Instance.texts.Count >= MaxLiveHits)
            return;
        var place = new SceneObject("Damage", Instance.Owner);
        place.Transform.Position = position + new Vector3(Around(), 0, Around());
        place.Add<SceneText>(made => (made.Text, made.Font, made.Height, made.Bold, made.Color, made.Alignment) =
            (text ?? "", ZyrUi.Font, TextHeight * scale, true, color, Alignment.LowerCenter));
        Instance.texts.Add(new(place.Get<SceneText>()!, color, 0));

        static float Around() => (Random.Shared.NextSingle() * 2 - 1) * TextSpread;
    }

    /// <returns>How many there were.</returns>
    public static int ClearAll()
    {
        var shown = ShownCount;
        if (instance.Lives())
            instance.Owner.Destroy();
        return shown;
    }

    /// <summary>Reads the pictures and has the graphics card ready before the first blow.</summary>
    public static void Rehearse()
    {
        if (HitAtlas.Ready)
            Instance.numbers.Add(new(Cameras.Main?.Transform.ToWorld(new(0, 0, 50)) ?? default, HitNumber.Plain, 8, 0, false, false, false, FadedAge));
    }

    static ZyrFloatingText Instance => instance.Lives() ? instance : instance = new SceneObject("Hit numbers").Add<ZyrFloatingText>();

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.FloatingText);
        MoveTexts();
        if (numbers.Count > 0)
            DrawNumbers();
        else if (renderer != null)
            renderer.Hidden = true;
    }

    protected override void Destroyed() => mesh.Destroy();

    void DrawNumbers()
    {
        HitAtlas.Begin();
        var all = CollectionsMarshal.AsSpan(numbers);
        var (width, height) = Cameras.Screen;
        var kept = 0;
        foreach (ref var number in all)
        {
            number.Age += Clock.Delta;
            var goesOn = HitNumberMotion.Frame(number.Age, number.Mode, width, height, number.DllStyle, number.Down,
                out var alpha, out var scaleX, out var scaleY, out var offset);
            if (goesOn && TryFace(number.Origin, out var right, out var up))
                HitAtlas.Add(number, alpha, number.Origin - up * offset, right * scaleX, up * scaleY);
            if (goesOn && (alpha > 0 || number.Age < FadedAge))
                all[kept++] = number;
        }
        numbers.RemoveRange(kept, numbers.Count - kept);
        if (renderer == null)
        {
            renderer = Owner.Add<MeshRenderer>();
            (renderer.Mesh, renderer.Material) = (mesh, HitAtlas.Material);
        }
        renderer.Hidden = !HitAtlas.Fill(mesh);
    }

    /// <summary>The directions of the screen, as long as one of its pixels is there; false for a point that the camera doesn't see.</summary>
    static bool TryFace(Vector3 point, out Vector3 right, out Vector3 up)
    {
        (right, up) = (default, default);
        if (Cameras.Main is not { } camera)
            return false;
        var depth = Vector3.Dot(point - camera.Transform.Position, camera.Transform.Forward);
        if (depth <= camera.Near || depth >= camera.Far)
            return false;
        var pixel = depth * 2 * MathF.Tan(camera.FieldOfView * MathF.PI / 360) / Math.Max(1, camera.PixelHeight);
        (right, up) = (camera.Transform.Right * pixel, camera.Transform.Up * pixel);
        return true;
    }

    void MoveTexts()
    {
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
            texts[i] = new(text, color, age);
            text.Transform.Position += new Vector3(0, Clock.Delta * TextRise, 0);
            if (Cameras.Main is { } camera)
                text.Transform.Rotation = camera.Transform.Rotation;
            text.Color = color with { W = 1 - Math.Clamp((age - TextFadeFrom) / (Life - TextFadeFrom), 0, 1) };
        }
    }

    internal record struct Number(Vector3 Origin, byte Mode, uint Damage, uint Argb, bool Ignore, bool DllStyle, bool Down, float Age);

    readonly record struct PlainText(SceneText Text, Vector4 Color, float Age);
}
