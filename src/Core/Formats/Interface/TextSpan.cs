namespace ZyrMobile.Formats;

/// <summary>One row of a wrapped line.</summary>
public readonly record struct TextSpan(int Start, int Length)
{
    public override string ToString() => $"{Start}+{Length}";
}
