using System.Numerics;

namespace ZyrMobile.Practice.Art;

/// <summary>A vertex' pull by two bones.</summary>
public readonly record struct Pull(int Bone0, int Bone1, float Weight0)
{
    public static Pull To(int bone) => new(bone, bone, 1);

    public float Of(int bone) => (bone == Bone0 ? Weight0 : 0) + (bone == Bone1 ? 1 - Weight0 : 0);
}

/// <summary>
/// A piece of a model's skin: a grid of points with a rectangle of its own in the model's picture. Rows run along the
/// piece, columns around it; seen from outside, columns grow to the right when rows grow upwards.
/// </summary>
public sealed class Patch(int columns, int rows)
{
    public int Columns { get; } = columns;
    public int Rows { get; } = rows;
    public Vector3[] Places { get; } = new Vector3[columns * rows];
    public Vector3[] Normals { get; } = new Vector3[columns * rows];
    /// <summary>How open each point lies to the sky, 0 to 1.</summary>
    public float[] Light { get; } = new float[columns * rows];

    public Paint Paint { get; set; } = (in Spot _) => Vector3.One;
    /// <summary>What is solid and what is cut out of the picture; 1 everywhere when null.</summary>
    public Func<Spot, float>? Alpha { get; set; }
    public Func<Vector3, Pull> Pull { get; set; } = _ => Art.Pull.To(0);
    /// <summary>How much of its own shadow the piece shows; faces are kept clear.</summary>
    public float Shadow { get; set; } = 1;
    /// <summary>Points of one group that lie together are shaded as one surface.</summary>
    public int Smoothing { get; set; }
    /// <summary>How much of the picture the piece gets for its size.</summary>
    public float Detail { get; set; } = 1;
    /// <summary>Shares this piece's part of the picture instead of having its own; pieces must look alike.</summary>
    public Patch? Like { get; set; }
    /// <summary>Where light comes from all around, as on leaves: the normals lead away from here.</summary>
    public Vector3? Middle { get; set; }

    public ref Vector3 this[int column, int row] => ref Places[row * Columns + column];

    public static Patch Of(int columns, int rows, Func<float, float, Vector3> place)
    {
        var patch = new Patch(columns, rows);
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++)
                patch[column, row] = place(column / (columns - 1f), row / (rows - 1f));
        return patch;
    }

    public Patch Painted(Paint paint, float detail = 1)
    {
        (Paint, Detail) = (paint, detail);
        return this;
    }

    public Patch Pulled(Func<Vector3, Pull> pull)
    {
        Pull = pull;
        return this;
    }

    public Patch Pulled(int bone) => Pulled(_ => Art.Pull.To(bone));

    public Patch Smoothed(int group)
    {
        Smoothing = group;
        return this;
    }

    /// <summary>Moves every point.</summary>
    public Patch Moved(Func<Vector3, Vector3> move)
    {
        for (var i = 0; i < Places.Length; i++)
            Places[i] = move(Places[i]);
        return this;
    }

    /// <summary>Moves every point as its bones do.</summary>
    public Patch Posed(Pose pose) => Moved(p =>
    {
        var (bone0, bone1, weight) = Pull(p);
        return Vector3.Lerp(pose.Follow(bone1, p), pose.Follow(bone0, p), weight);
    });

    /// <summary>The same piece with its front on the other side.</summary>
    public Patch Turned()
    {
        for (var row = 0; row < Rows; row++)
            Places.AsSpan(row * Columns, Columns).Reverse();
        return this;
    }

    /// <summary>The other side's twin: an arm for an arm.</summary>
    public Patch Mirrored()
    {
        var twin = new Patch(Columns, Rows)
        {
            Paint = Paint, Alpha = Alpha, Pull = Pull, Smoothing = Smoothing, Detail = Detail, Shadow = Shadow, Like = Like, Middle = Middle,
        };
        for (var i = 0; i < Places.Length; i++)
            twin.Places[i] = Places[i] with { X = -Places[i].X };
        return twin.Turned();
    }

    /// <summary>Mean length of the rows and of the columns.</summary>
    public Vector2 Size()
    {
        float across = 0, along = 0;
        for (var row = 0; row < Rows; row++)
            for (var column = 1; column < Columns; column++)
                across += Vector3.Distance(this[column, row], this[column - 1, row]);
        for (var column = 0; column < Columns; column++)
            for (var row = 1; row < Rows; row++)
                along += Vector3.Distance(this[column, row], this[column, row - 1]);
        return new(across / Rows, along / Columns);
    }

    /// <summary>The surface between the points, also a little beyond its edges.</summary>
    public (Spot Spot, float Light) At(float u, float v)
    {
        float x = Math.Clamp(u, 0, 1) * (Columns - 1), y = Math.Clamp(v, 0, 1) * (Rows - 1);
        int column = Math.Min((int)x, Columns - 2), row = Math.Min((int)y, Rows - 2);
        int a = row * Columns + column, b = a + 1, c = a + Columns, d = c + 1;
        (x, y) = (x - column, y - row);
        var place = Vector3.Lerp(Vector3.Lerp(Places[a], Places[b], x), Vector3.Lerp(Places[c], Places[d], x), y);
        var normal = Vector3.Lerp(Vector3.Lerp(Normals[a], Normals[b], x), Vector3.Lerp(Normals[c], Normals[d], x), y);
        var light = Brush.Mix(Brush.Mix(Light[a], Light[b], x), Brush.Mix(Light[c], Light[d], x), y);
        return (new(Math.Clamp(u, 0, 1), Math.Clamp(v, 0, 1), place, normal), light);
    }
}
