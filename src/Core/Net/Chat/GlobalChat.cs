using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Lines to everybody on the server: each uses up one item of the bag.</summary>
public static class GlobalChat
{
    public const string PromptKey = "UIIT_STT_WHOLECHAT_INPUTMSG", RestrictedKey = "UIIT_MSG_WHOLECHATERR_NOTINUSEMSG";

    public enum Check : byte { Send, NoTurns, Empty, Restricted }

    public static bool IsGlobalChatItem(TypeId type) => type is { IsEtc: true, T3: 3, T4: 5 };

    /// <param name="restricted">Tells whether a text holds a forbidden word; one that fails forbids it.</param>
    public static Check Validate(int turns, string? text, Func<string, bool>? restricted)
    {
        if (turns < 1)
            return Check.NoTurns;
        if (string.IsNullOrWhiteSpace(text))
            return Check.Empty;
        try
        {
            return restricted?.Invoke(text) == true ? Check.Restricted : Check.Send;
        }
        catch (Exception)
        {
            return Check.Restricted;
        }
    }

    public static Packet Use(byte slot, TypeId type, string? text)
    {
        text ??= "";
        if (text.Length > ChatProtocol.MaxTextChars)
            text = text[..(char.IsHighSurrogate(text[ChatProtocol.MaxTextChars - 1]) ? ChatProtocol.MaxTextChars - 1 : ChatProtocol.MaxTextChars)];
        var packet = InventoryProtocol.Use(slot, type);
        packet.WritePlayerText(text, ChatProtocol.MaxTextBytes);
        return packet;
    }
}

/// <summary>The item that pays for such lines.</summary>
public sealed class WholeChatSlot
{
    const int None = -1;

    /// <summary>What was chosen last; 0 for nothing. Other kinds may be dearer.</summary>
    uint kind;

    /// <summary>In the bag; −1 while none is chosen.</summary>
    public int Slot { get; private set; } = None;

    /// <summary>Lines that it still pays for.</summary>
    public int Turns { get; private set; }
    public bool IsOpen => Slot != None;

    public bool Open(int slot, int stack)
    {
        if (IsOpen || slot is < 0 or > byte.MaxValue)
            return false;
        (Slot, Turns, kind) = (slot, Math.Max(0, stack), 0);
        return true;
    }

    /// <summary>
    /// Takes the first such item of the bag, unless there is still one where the last was. Once one was chosen, only its like
    /// follows.
    /// </summary>
    public void Choose(Inventory bag)
    {
        if (!IsOpen || !Pays(bag.Get(Slot)))
        {
            (Slot, Turns) = (None, 0);
            foreach (var slot in bag.BagSlots)
                if (bag.Get(slot) is { } item && Pays(item))
                {
                    Open(slot, item.Stack);
                    break;
                }
        }
        if (IsOpen)
            kind = bag.Get(Slot)!.RefItemId;

        bool Pays(ZyrItem? item) => item?.Ref is { } row && GlobalChat.IsGlobalChatItem(row.Type) && (kind == 0 || item.RefItemId == kind);
    }

    public void Close() => (Slot, Turns, kind) = (None, 0, 0);

    /// <returns>Whether it was such an item, so that the lines left are others.</returns>
    public bool OnUsed(TypeId type, int stack)
    {
        if (!IsOpen || !GlobalChat.IsGlobalChatItem(type))
            return false;
        Turns = Math.Max(0, stack);
        // Another stack may pay for the next ones.
        if (Turns == 0)
            Slot = None;
        return true;
    }

    /// <param name="type">Of what lies in the slot now.</param>
    public Packet? Request(TypeId? type, string? text) =>
        IsOpen && type is { } item && GlobalChat.IsGlobalChatItem(item) ? GlobalChat.Use((byte)Slot, item, text) : null;
}
