using System.Collections.Concurrent;

namespace ZyrMobile.Engine.Drawing;

/// <summary>
/// The name of a shader property or keyword as a number. Text turns into one by itself;
/// what is set every frame keeps it in a static field.
/// </summary>
public readonly record struct PropertyName
{
    static readonly ConcurrentDictionary<string, PropertyName> Known = new();
    static readonly ConcurrentDictionary<int, string> Texts = new();
    static int last;

    PropertyName(int number) => Number = number;

    internal int Number { get; }

    public static implicit operator PropertyName(string text) => Known.GetOrAdd(text, static text =>
    {
        var number = Interlocked.Increment(ref last);
        Texts[number] = text;
        return new(number);
    });

    public override string ToString() => Texts.GetValueOrDefault(Number, "");
}
