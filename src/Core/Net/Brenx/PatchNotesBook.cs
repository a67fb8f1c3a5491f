using System.Text;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Joins the parts of the server's notes. Parts out of their order are given up.</summary>
public sealed class PatchNotesBook
{
    readonly StringBuilder joined = new();
    string newTitle = "";
    int parts, next;

    /// <summary>Title and text are the last complete ones.</summary>
    public bool Loaded { get; private set; }
    public string Title { get; private set; } = "";
    public string Text { get; private set; } = "";

    /// <summary>True when this part completes the notes.</summary>
    public bool OnPart(Packet packet)
    {
        if (packet.RemainingRead() < 2)
            return false;
        int index = packet.ReadUInt8(), count = packet.ReadUInt8();
        if (count > PatchNotesProtocol.MaxParts || index >= count ||
            !PatchNotesProtocol.ReadWide(packet, PatchNotesProtocol.MaxTitle, out var title) || !PatchNotesProtocol.ReadWide(packet, PatchNotesProtocol.MaxPartText, out var text))
            return false;
        if (index == 0)
        {
            (newTitle, parts, next) = (title, count, 0);
            joined.Clear();
        }
        if (index != next || count != parts)
        {
            (parts, next) = (0, 0);
            return false;
        }
        joined.Append(text);
        if (++next < parts)
            return false;
        (Title, Text, Loaded) = (newTitle, joined.ToString(), true);
        (parts, next) = (0, 0);
        joined.Clear();
        return true;
    }
}
