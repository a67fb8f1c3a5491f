/*
 * Brings the settings from the server to the bot and back. OnCharacterReady asks for them,
 * TickSettings lets the store send and retry, and OnSettings hands the finished reply to each part
 * before the bot resumes. Save only gives a text to the store, which sends it in Tick or FlushAll.
 * On logout the store is flushed, then emptied for the next character.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game.Macro;

// The settings, which the server keeps.
public sealed partial class ZyrMacroFeature
{
    const string LoadingLine = "Macro settings are still loading", LoadFailedLine = "Could not load macro settings";

    readonly MacroConfigStore store = new();
    readonly Action<Packet> send;

    public MacroConfigStore Store => store;

    /// <summary>As the player is changing them.</summary>
    public MacroHuntSettings Hunt { get; private set; } = new();

    /// <summary>Saves one text of the settings; tells the player why not.</summary>
    public bool Save(MacroConfigType type, string json)
    {
        var result = store.Save(type, json, out var bytes);
        if (result == MacroConfigStore.SaveResult.NotReady)
            lines.Error(LoadingLine);
        else if (result == MacroConfigStore.SaveResult.TooLarge)
            lines.Error($"Macro settings too large to save ({bytes}/{MacroConfigProtocol.MaxBytes})");
        // A text that equals the stored one needs no sending and counts as saved.
        return result is MacroConfigStore.SaveResult.Queued or MacroConfigStore.SaveResult.Unchanged;
    }

    void ListenForSettings()
    {
        On(MacroConfigProtocol.Reply, OnSettings);
        Observe(ItemReuseDelays.SavedDelays, _ => OnCharacterReady());
        Observe(LogoutProtocol.Response, packet =>
        {
            // A refused logout, with another first byte, leaves waiting texts to the usual tick.
            if (packet.RemainingRead() > 0 && packet.ReadUInt8() == 1)
                store.FlushAll(send);
        });
        Observe(LogoutProtocol.Done, _ => OnLoggedOut());
    }

    void TickSettings()
    {
        var happened = store.Tick(bot.Now, send);
        if (happened == MacroConfigStore.TickEvent.Failed)
            lines.Error(LoadFailedLine);
        else if (happened == MacroConfigStore.TickEvent.Retried)
            Log.Info($"[ZyrMobile] macro: settings asked again ({store.Tries})");
    }

    void OnCharacterReady()
    {
        OnArrived();
        // When the store gives no request, nothing is sent.
        if (store.Begin(bot.Now) is not { } request)
            return;
        World.Send(request);
        Log.Info("[ZyrMobile] macro: settings asked (0x7516 FD 04)");
    }

    void OnSettings(Packet packet)
    {
        // Arguments are evaluated from left to right, so Read has filled type and json before they
        // are passed on.
        if (!store.OnReply(MacroConfigProtocol.Read(packet, out var type, out var json), type, json))
            return;
        Log.Info($"[ZyrMobile] macro: settings applied — potion {Size(MacroConfigType.Potion)} B, skill {Size(MacroConfigType.Skill)} B, hunt {Size(MacroConfigType.Hunt)} B, "
            + $"party buff {Size(MacroConfigType.PartyBuff)} B, auto-scroll {Size(MacroConfigType.AutoScroll)} B");
        // Each for itself: what is not taken over would be saved as it was before.
        Run(() => potions.Load(store.Get(MacroConfigType.Potion)), "taking over the potions");
        Run(lists.Load, "taking over the skills");
        Run(LoadHunt, "taking over the hunt");
        Run(() => party.Load(store.Get(MacroConfigType.AutoParty)), "taking over the auto party");
        Run(LoadScrolls, "taking over the scrolls");
        // Whoever was faster than the server goes on with what it has sent.
        window?.Bind(Potion, lists.Skills, lists.Party, Hunt);
        // Comes last, since the bot should go on only with every part loaded.
        Run(Resume, "going on");

        int Size(MacroConfigType type) => store.Get(type).Length;
    }

    void LoadHunt()
    {
        // A new object, so values of the former settings cannot linger; OnSettings binds the
        // window to it afterwards. The bot gets a clone, so changes to Hunt do not reach the
        // running hunt by themselves.
        Hunt = new();
        Hunt.Load(store.Get(MacroConfigType.Hunt));
        bot.Hunt = Hunt.Clone();
    }

    void LoadScrolls() => scrolls.Load(store.Get(MacroConfigType.AutoScroll));

    /// <summary>The next character has settings of his own.</summary>
    void OnLoggedOut()
    {
        // Must come before Reset, or texts still waiting would be lost.
        store.FlushAll(send);
        store.Reset();
        (Hunt, bot.Hunt) = (new(), new());
        StopBot(silently: true);
        foreach (var part in parts)
            part.LogOut();
        window?.Close();
    }
}
