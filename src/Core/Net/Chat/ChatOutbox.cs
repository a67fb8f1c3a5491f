namespace ZyrMobile.Net;

/// <summary>What I said until the server has answered: only then it shows.</summary>
public sealed class ChatOutbox
{
    public const int Capacity = 32;

    readonly List<(ChatType Type, byte Index, string? Receiver, string Text)> waiting = new(Capacity);
    byte index;

    public int Count => waiting.Count;

    /// <summary>Goes from 1 to 255 and begins anew.</summary>
    public byte NextIndex() => index = index == byte.MaxValue ? (byte)1 : (byte)(index + 1);

    public void Add(ChatType type, byte index, string? receiver, string? text)
    {
        Take(type, index, out _, out _);
        if (waiting.Count == Capacity)
            waiting.RemoveAt(0);
        waiting.Add((type, index, receiver, ChatProtocol.FitText(text)));
    }

    public bool Take(ChatType type, byte index, out string? receiver, out string? text)
    {
        var place = waiting.FindIndex(each => each.Type == type && each.Index == index);
        (receiver, text) = place < 0 ? default : (waiting[place].Receiver, waiting[place].Text);
        if (place >= 0)
            waiting.RemoveAt(place);
        return place >= 0;
    }
}
