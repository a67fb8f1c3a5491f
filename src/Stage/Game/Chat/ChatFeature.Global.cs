namespace ZyrMobile.Stage.Game;

// Saying something to everybody on the server, which uses up an item.
public sealed partial class ChatFeature
{
    /// <summary>The item that pays for it.</summary>
    readonly WholeChatSlot payment = new();

    /// <summary>What I called and the server hasn't taken yet.</summary>
    string? called;

    Inventory Bag => models.Inventory;

    /// <summary>The player uses such an item.</summary>
    void OpenGlobal(int slot)
    {
        if (hud.ChatPanel is not { IsOpen: true })
            payment.Close();
        payment.Open(slot, Bag.Get(slot)?.Stack ?? 0);
        hud.ChatPanel?.OpenGlobal();
    }

    public void ItemUsed(ItemUse use)
    {
        // One item is used at a time, so the answer is about this one.
        if (!use.Success)
        {
            hud.ChatPanel?.GiveBack(called);
            World.ChatStyles?.KeepLink(called);
        }
        else if (payment.OnUsed(new(use.TypeId), use.Stack))
            hud.ChatPanel?.RefreshTurns();
        called = null;
    }

    /// <returns>False when it didn't go out.</returns>
    bool SayToAll(string text)
    {
        payment.Choose(Bag);
        switch (GlobalChat.Validate(payment.Turns, text, said => hud.Chat?.IsRestricted(said) == true))
        {
            case GlobalChat.Check.NoTurns:
                return false;
            case GlobalChat.Check.Restricted:
                World.SystemLine(World.Text(GlobalChat.RestrictedKey, "Special or invalid letters are included"), SystemLineKind.Plain);
                return false;
            case GlobalChat.Check.Empty:
                World.SystemLine(World.Text(GlobalChat.PromptKey, "Send your message to all players"), SystemLineKind.Plain);
                return false;
        }
        var item = Bag.Get(payment.Slot);
        if (payment.Request(item?.Ref?.Type, text) is not { } request)
            return false;
        World.ChatStyles?.AppendLink(request, ChatType.Global, text, item!.RefItemId);
        if (line.Offline)
            hud.AddChat(ChatType.Global, my.Character.Name, text);
        else if (line.TrySend(request))
            called = text;
        else
        {
            World.ChatStyles?.KeepLink(text);
            return false;
        }
        return true;
    }

    /// <summary>Lines that are left to say, for the panel that offers it.</summary>
    int TurnsLeft()
    {
        payment.Choose(Bag);
        return payment.Turns;
    }
}
