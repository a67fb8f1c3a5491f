namespace ZyrMobile.Effects;

/// <summary>A size on its way to another one.</summary>
public readonly record struct ScaleRamp
{
    const float Shortest = 0.001f;

    readonly float from, rate, done;

    ScaleRamp(float from, float to, float rate, float done) => (this.from, To, this.rate, this.done) = (from, to, rate, done);

    public float To { get; }
    public bool Done => done >= 1;
    public float Current => Done ? To : from + done * (To - from);

    public static ScaleRamp Idle(float scale) => new(scale, scale, 1, 1);

    /// <param name="seconds">Too short ones count as one second.</param>
    public ScaleRamp Go(float to, float seconds) => new(Current, to, seconds >= Shortest ? 1 / seconds : 1, 0);

    public ScaleRamp Step(float seconds) => Done || !(seconds > 0) ? this : new(from, To, rate, done + rate * seconds);
}
