using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The devil's spirit that the player wears: the skills it lends him, and what becomes of them when its time is over.</summary>
sealed class WornSpirit(ZyrMainPopup popup, WindowContext context, Inventory inventory)
{
    readonly uint[] skills = new uint[AvatarSkillSlots.Places];
    readonly List<uint> usable = new(AvatarSkillSlots.Places);
    uint itemId;
    int plus, seenChanges = -1;
    bool ran, isSpent, isOnPage;
    double nextSecond;

    /// <summary>Null where the game has no room for it.</summary>
    public ZyrAvatarSkillWindow? Window { get; set; }

    /// <summary>The list is used again by the next question.</summary>
    public IReadOnlyList<uint> UsableSkills
    {
        get
        {
            AvatarSkillSlots.MacroSkills(skills, Worn != null, ItemSlotRules.UseTimeLeft(Worn, Clock.Real), usable);
            return usable;
        }
    }

    /// <summary>The lowest place counts.</summary>
    ZyrItem? Worn
    {
        get
        {
            for (var place = 0; place < InventoryProtocol.AvatarSlotCount; place++)
                if (inventory.Avatar(place) is { } item && DevilSpirit.IsSpirit(item))
                    return item;
            return null;
        }
    }

    /// <summary>The avatar's page came or went, and with it the skills.</summary>
    public void PageTurned(bool avatars)
    {
        isOnPage = avatars;
        if (!avatars)
            Window?.Shown = false;
        else if (Worn is { } worn)
            Window?.Shown = ItemSlotRules.UseTimeLeft(worn, Clock.Real) > 0;
    }

    public void Tick()
    {
        Window?.Tick();
        if (seenChanges != inventory.Changes)
        {
            seenChanges = inventory.Changes;
            Follow();
        }
        if (Clock.UnscaledTime < nextSecond)
            return;
        nextSecond = Clock.UnscaledTime + 1;
        CountDown();
        if (itemId != 0 && Worn is { } worn)
            LookAtTime(worn);
    }

    /// <summary>Takes up the skills of another spirit.</summary>
    void Follow()
    {
        var worn = Worn;
        if (worn == null)
        {
            if (itemId == 0)
                return;
            (itemId, plus) = (0, 0);
            popup.ForgetSkills(skills);
            Array.Clear(skills);
            Window?.Clear();
            Window?.Shown = false;
        }
        else if (worn.RefItemId != itemId || worn.DisplayPlus != plus)
        {
            (itemId, plus, ran, isSpent) = (worn.RefItemId, worn.DisplayPlus, false, false);
            // One without skills lends none, and not those of the one before.
            if (AvatarSkillSlots.Fill(popup.TooltipData.AvatarSkills, id => context.Data?.Skills?.Get(id), itemId, plus, skills) < 0)
                Array.Clear(skills);
            Window?.Set(skills);
            if (isOnPage && skills[0] != 0)
                Window?.Shown = true;
        }
    }

    /// <summary>Wherever spirits lie, their time runs.</summary>
    void CountDown()
    {
        foreach (var (_, item) in inventory.Slots)
            Count(item);
        foreach (var (_, item) in inventory.Avatars)
            Count(item);
        foreach (var item in popup.SpiritsElsewhere())
            Count(item);

        void Count(ZyrItem item)
        {
            if (DevilSpirit.Tick(item, Clock.Real))
                popup.TellSpiritRanOut(item);
        }
    }

    /// <summary>Its skills leave the quick bar one look after its time was over, since the server may have renewed it by then.</summary>
    void LookAtTime(ZyrItem worn)
    {
        if (ItemSlotRules.UseTimeLeft(worn, Clock.Real) >= 1)
            (ran, isSpent) = (true, false);
        else if (ran)
            ran = false;
        else if (!isSpent)
        {
            isSpent = true;
            popup.ForgetSkills(skills);
            Window?.Shown = false;
        }
    }
}
