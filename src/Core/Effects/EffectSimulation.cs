using System.Buffers;
using System.Numerics;

namespace ZyrMobile.Effects;

/// <summary>The living elements of one effect. Steps allocate nothing once the effect has been at its fullest.</summary>
public sealed class EffectSimulation
{
    /// <summary>Further elements are not born.</summary>
    public const int MaxInstances = 2048;
    public const int MaxTicks = EffectClock.MaxTicks;

    // What flies beyond is lost, so that no force can grow out of all numbers.
    const float Farthest = 1e8f;
    const float StepsPerSecond = 1000f / EffectClock.TickMs;

    readonly CompiledEffect effect;
    readonly Stack<EffectInstance> spare;
    EffectInstance[] living = [];
    int count;
    EffectRandom random;
    Vector3 rootPosition, rootTarget;
    Matrix4x4 rootAxes = Matrix4x4.Identity;
    int lastId, placing;
    bool begun, rootMoved;

    /// <param name="seed">Equal seeds give equal courses; with 0 every simulation takes its own.</param>
    /// <param name="spare">Elements that others left, for those who <see cref="Clear"/> at their end.</param>
    public EffectSimulation(CompiledEffect effect, bool loop, int seed, Stack<EffectInstance>? spare = null)
    {
        (this.effect, this.spare) = (effect, spare ?? []);
        Loop = loop;
        random = new(seed == 0 ? Random.Shared.Next() : seed);
    }

    /// <summary>Whether the effect begins again when its time is over.</summary>
    public bool Loop { get; set; }
    /// <summary>Whether a new round has a new root; otherwise the old one goes on from where it is.</summary>
    public bool LoopFromRoot { get; set; }
    /// <summary>Scales the alpha of every element.</summary>
    public byte Alpha { get; set; } = byte.MaxValue;

    /// <summary>Living elements in the order of their birth.</summary>
    public ReadOnlySpan<EffectInstance> Instances => living.AsSpan(0, count);

    /// <param name="axes">Rows are the axes; the place in it doesn't count.</param>
    public void SetRootTransform(Vector3 position, Matrix4x4? axes)
    {
        if (float.IsFinite(position.X) && float.IsFinite(position.Y) && float.IsFinite(position.Z))
            rootTarget = position;
        var turned = axes is { } given && IsFinite(given) ? given : Matrix4x4.Identity;
        turned.Translation = Vector3.Zero;
        rootMoved |= rootTarget != rootPosition || turned != rootAxes;
        rootAxes = turned;
        if (!begun)
            rootPosition = rootTarget;
    }

    /// <summary>Runs some steps of 50 ms.</summary>
    /// <returns>False once the effect has ended.</returns>
    public bool Advance(int ticks)
    {
        if (ticks <= 0)
            return true;
        if (!begun)
        {
            begun = true;
            Bear(effect.Root, null, 1);
        }
        ticks = Math.Min(ticks, MaxTicks);
        var from = rootPosition;
        for (var i = 1; i <= ticks && count > 0; i++)
        {
            // A root that came far in a long frame leaves its trail evenly.
            rootPosition = i == ticks ? rootTarget : Vector3.Lerp(from, rootTarget, i / (float)ticks);
            Step();
        }
        rootMoved = false;
        return count > 0;
    }

    /// <summary>Ends all elements and leaves them to others.</summary>
    public void Clear()
    {
        Restart();
        Grow(0);
    }

    /// <summary>Ends all elements; the next step begins the effect anew.</summary>
    public void Restart()
    {
        foreach (var element in Instances)
            element.Alive = false;
        foreach (var element in Instances)
            Release(element);
        living.AsSpan(0, count).Clear();
        (count, lastId, begun) = (0, 0, false);
    }

    /// <summary>Carries along what moves with the root, when that moved since the last step.</summary>
    /// <returns>Whether anything that is drawn was carried.</returns>
    public bool RelinkForDraw()
    {
        if (!rootMoved)
            return false;
        (rootMoved, rootPosition) = (false, rootTarget);
        placing++;
        var isSeen = false;
        foreach (var element in Instances)
            if (element.Node.MovesWithParent)
            {
                Place(element);
                isSeen |= element.Node.Render != null;
            }
        return isSeen;
    }

    void Step()
    {
        placing++;
        var kept = 0;
        // What is born in this step comes to the end of the list and has its first step in the same pass.
        for (var i = 0; i < count; i++)
        {
            var element = living[i];
            if (!Live(element))
            {
                element.Alive = false;
                Release(element);
                continue;
            }
            living[kept++] = element;
            foreach (var child in element.Node.Children)
            {
                var births = child.BirthsAt(element.Age);
                for (var born = 1; born <= births && count < MaxInstances; born++)
                    Bear(child, element, born / (float)births);
            }
        }
        living.AsSpan(kept, count - kept).Clear();
        count = kept;
    }

    /// <returns>False when the element's life is over.</returns>
    bool Live(EffectInstance element)
    {
        var node = element.Node;
        if (node.EndsWithParent && element.Parent is { Alive: false })
            return false;
        if (++element.Age > element.Life)
        {
            if (element.Parent != null || !Loop)
                return false;
            if (LoopFromRoot)
            {
                Bear(node, null, 1);
                return false;
            }
            element.Age = 1;
        }

        if (element.Age > 1)
        {
            if (node.Moves)
                Move(element, node);
            if (node.Turns)
                Turn(element, element.Angles + element.TurnStep);
        }
        var at = Math.Min((int)((element.Age - 1) * element.LookRate), node.Looks.Length - 1);
        ref readonly var look = ref node.Looks[at];
        element.Scale = look.Size * element.SizeFactor;
        element.Color = element.Shade == 1 ? look.Color : Darker(look.Color, element.Shade);
        element.DiffuseRan |= at >= node.FirstColored;

        Place(element);
        element.Moved = element.Position - element.Before;
        element.Before = element.Position;
        return element.Position.LengthSquared() < Farthest * Farthest;
    }

    static void Move(EffectInstance element, EffectNode node)
    {
        var before = element.Offset;
        element.Speed = (element.Speed + node.Pull) * node.Keep;
        element.Offset += element.Speed / StepsPerSecond;
        if (node.CircleSin != 0)
        {
            element.Offset = Circle(element.Offset, node);
            element.Speed = Circle(element.Speed, node);
        }
        if (node.Sway != default)
        {
            element.Swing += new Vector3(node.SwayAngle);
            element.Offset += node.Sway * Vector3.Sin(element.Swing);
        }
        element.Velocity = (element.Offset - before) * StepsPerSecond;
        if (node.MovesWithParent)
            element.Velocity = Vector3.TransformNormal(element.Velocity, element.Axes);
    }

    static Vector3 Circle(Vector3 v, EffectNode node) =>
        new(v.X * node.CircleCos + v.Z * node.CircleSin, v.Y, v.Z * node.CircleCos - v.X * node.CircleSin);

    static void Turn(EffectInstance element, Vector3 angles)
    {
        element.Angles = angles;
        if (angles.X == 0 && angles.Y == 0)
        {
            // Most plates only roll.
            var (sin, cos) = MathF.SinCos(angles.Z);
            (element.Turned.M11, element.Turned.M12, element.Turned.M21, element.Turned.M22) = (cos, sin, -sin, cos);
        }
        else
            element.Turned = Matrix4x4.CreateFromYawPitchRoll(angles.Y, angles.X, angles.Z);
    }

    void Place(EffectInstance element)
    {
        element.PlacedIn = placing;
        if (element.Node.MovesWithParent)
        {
            var parent = element.Parent;
            // An ended parent is no longer in the list, but still carries what it bore.
            if (parent is { Alive: false } && parent.PlacedIn != placing)
                Place(parent);
            element.Axes = parent == null ? rootAxes : parent.ChildAxes;
            element.Position = (parent == null ? rootPosition : parent.Position) + Vector3.TransformNormal(element.Offset, element.Axes);
        }
        else
            element.Position = element.Origin + element.Offset;
        if (element.Node.Children.Length > 0)
            element.ChildAxes = element.Node.Turns ? element.Turned * element.Axes : element.Axes;
    }

    /// <param name="part">How much of the parent's last step had passed.</param>
    void Bear(EffectNode node, EffectInstance? parent, float part)
    {
        if (!spare.TryPop(out var element))
            element = new();
        (element.Owner, element.Node, element.Parent, element.Id) = (this, node, parent, ++lastId);
        (element.Alive, element.LivingChildren, element.Age, element.DiffuseRan) = (true, 0, 0, false);
        if (parent != null)
            parent.LivingChildren++;

        element.Life = Math.Max(1, (int)(node.LifeTicks * (1 - node.LifeSpread * random.Next()) + 0.5f));
        element.LookRate = node.Looks.Length / (float)element.Life;
        element.SizeFactor = 1 + node.SizeSpread * random.Around();
        element.Shade = node.ShadeSpread == 0 ? 1 : 1 - node.ShadeSpread * random.Next();
        element.Turned = Matrix4x4.Identity;
        if (node.Turns)
        {
            element.TurnStep = node.TurnStep + node.TurnStepSpread * random.Box();
            Turn(element, node.TurnStart + node.TurnStartSpread * random.Box());
        }
        if (node.Sway != default)
            element.Swing = random.Box() * MathF.PI;

        var around = BirthPlace(node.Place);
        element.Offset = around + (Vector3)(node.Place?.Middle ?? default);
        element.Speed = node.Start is { } start ? BirthSpeed(start, around) : default;
        if (!node.MovesWithParent && parent != null)
        {
            element.Axes = parent.ChildAxes;
            element.Offset = Vector3.TransformNormal(element.Offset, element.Axes);
            element.Speed = Vector3.TransformNormal(element.Speed, element.Axes)
                + parent.Moved * StepsPerSecond * (node.Start?.FromParent ?? 0);
            element.Origin = parent.Position - parent.Moved * (1 - part);
        }
        element.Velocity = node.MovesWithParent && parent != null ? Vector3.TransformNormal(element.Speed, parent.ChildAxes) : element.Speed;
        Place(element);
        element.Before = element.Position;
        if (count == living.Length)
            Grow(Math.Max(16, count * 2));
        living[count++] = element;
    }

    void Grow(int room)
    {
        var larger = room > 0 ? ArrayPool<EffectInstance>.Shared.Rent(room) : [];
        Instances.CopyTo(larger);
        if (living.Length > 0)
            ArrayPool<EffectInstance>.Shared.Return(living, clearArray: true);
        living = larger;
    }

    Vector3 BirthPlace(EffPlace? place)
    {
        if (place == null)
            return default;
        var hollow = Math.Clamp(place.Hollow, 0, 1);
        Vector3 spot;
        switch (place.Form)
        {
            case EffForm.Ball:
                spot = random.Direction() * MathF.Cbrt(Even(hollow * hollow * hollow));
                break;
            case EffForm.Disc:
                var (sin, cos) = MathF.SinCos(random.Next() * MathF.Tau);
                var far = MathF.Sqrt(Even(hollow * hollow));
                spot = new(cos * far, random.Around(), sin * far);
                break;
            default:
                spot = random.Box();
                var widest = Math.Max(Math.Max(Math.Abs(spot.X), Math.Abs(spot.Y)), Math.Abs(spot.Z));
                if (hollow > 0 && widest > 0)
                    spot *= (hollow + (1 - hollow) * widest) / widest;
                break;
        }
        return spot * place.HalfSize;
    }

    float Even(float from) => from + (1 - from) * random.Next();

    Vector3 BirthSpeed(EffStart start, Vector3 around)
    {
        Vector3 way = start.Direction;
        if (way == default)
            way = around;
        way = way.LengthSquared() > 1e-12f ? Vector3.Normalize(way) : random.Direction();
        if (start.Stray != 0)
        {
            // Evenly over the cap of a ball around the direction.
            var cos = 1 - random.Next() * (1 - MathF.Cos(Math.Clamp(start.Stray, 0, 180) * MathF.PI / 180));
            var side = Vector3.Cross(way, random.Direction());
            if (side.LengthSquared() > 1e-12f)
                way = way * cos + Vector3.Normalize(side) * MathF.Sqrt(Math.Max(0, 1 - cos * cos));
        }
        return way * (start.Least + (start.Greatest - start.Least) * random.Next());
    }

    /// <summary>An element is free for use again when nothing that it bore needs it any more.</summary>
    void Release(EffectInstance element)
    {
        while (!element.Alive && element.LivingChildren == 0)
        {
            spare.Push(element);
            if (element.Parent is not { } parent)
                return;
            element.Parent = null;
            parent.LivingChildren--;
            element = parent;
        }
    }

    static uint Darker(uint color, float shade) =>
        color & 0xFF000000 | (uint)((color >> 16 & 255) * shade) << 16 | (uint)((color >> 8 & 255) * shade) << 8 | (uint)((color & 255) * shade);

    static bool IsFinite(in Matrix4x4 m) =>
        float.IsFinite(m.M11 + m.M12 + m.M13 + m.M14 + m.M21 + m.M22 + m.M23 + m.M24 + m.M31 + m.M32 + m.M33 + m.M34 + m.M41 + m.M42 + m.M43 + m.M44);
}
