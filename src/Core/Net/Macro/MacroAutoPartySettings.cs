/*
 * Holds one player's choices for finding a party and turns them into a saved JSON text and back.
 * Parse starts from new settings and puts saved values over them, and ToJson writes the same keys.
 * Parse does not check levels or leader against each other, so Normalize has to follow once the
 * server's highest level is known. The list of names and the leader belong together: RemoveName
 * and Normalize empty a leader who is not listed. Clone and CopyFrom give each holder a list of
 * names of its own, so that an edited copy leaves the source as it was.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>How the player wants to find a party.</summary>
public sealed class MacroAutoPartySettings
{
    public enum AddResult : byte { Added, Empty, Duplicate, Full }

    /// <summary>
    /// Parse and ToJson share these keys. Changing one makes Parse miss the value in texts already
    /// saved, which then fall back to the default without any error.
    /// </summary>
    const string ObjectiveKey = "objective", TitleKey = "title", MinKey = "min", MaxKey = "max", NamesKey = "names", LeaderKey = "leader";
    const string ReformKey = "reform", LeaveKey = "leave", InviteListKey = "inviteList", InviteAnyoneKey = "inviteAnyone", ForceKey = "force";
    const string AcceptKey = "accept", AcceptListKey = "acceptList", AcceptFormKey = "acceptForm", AcceptFormListKey = "acceptFormList";
    const string ExpKey = "exp", ItemKey = "item", AnyoneKey = "anyone";

    /// <summary>One of <see cref="MacroAutoParty.Objectives"/>.</summary>
    public int Objective { get; set; }
    public string Title { get; set; } = "";
    public int MinLevel { get; set; } = 1;

    /// <summary>0 until it is set.</summary>
    public int MaxLevel { get; set; }

    /// <summary>An entry on the board of parties is kept there.</summary>
    public bool AutoReform { get; set; }
    /// <summary>
    /// Go through AddName and RemoveName to change it: the first refuses empty, repeated and
    /// surplus names, the second keeps Leader in step.
    /// </summary>
    public List<string> Names { get; } = [];

    /// <summary>A party that somebody else than <see cref="Leader"/> leads is left.</summary>
    public bool LeaveIfLeaderNot { get; set; }

    /// <summary>One of the names, or empty.</summary>
    public string Leader { get; set; } = "";
    public bool InviteList { get; set; }
    public bool InviteAnyone { get; set; }

    /// <summary>Only parties that share as I want to are joined.</summary>
    public bool ForceSettings { get; set; }
    public bool AcceptInvite { get; set; }
    public bool AcceptInviteList { get; set; }

    /// <summary>Whoever asks by the board of parties may join, as with <see cref="AcceptFormList"/> whoever is listed.</summary>
    public bool AcceptForm { get; set; }
    public bool AcceptFormList { get; set; }
    /// <summary>
    /// These three make up SettingsFlag, so a change to one of them also makes SameMatching false.
    /// </summary>
    public bool ExpShare { get; set; } = true;
    public bool ItemShare { get; set; } = true;
    public bool AnyoneCanInvite { get; set; } = true;

    /// <summary>The modes of a party that the bot forms.</summary>
    public byte SettingsFlag =>
        (byte)((ExpShare ? PartyProtocol.ExpShared : 0) | (ItemShare ? PartyProtocol.ItemsShared : 0) | (AnyoneCanInvite ? PartyProtocol.AnyoneInvites : 0));

    /// <summary>Takes what a saved text has; the rest is new.</summary>
    public static MacroAutoPartySettings Parse(string? text)
    {
        var settings = new MacroAutoPartySettings();
        // A null, broken or non-object text has nothing to take, so the new settings are returned
        // as they are.
        if (JsonValue.Parse(text) is not { IsObject: true } saved)
            return settings;
        // A missing objective reads as -1 and fails the first test, so the default stays, as it
        // does for a number past the end of the list.
        if (Number(ObjectiveKey, -1) is >= 0 and var objective && objective < MacroAutoParty.Objectives.Count)
            settings.Objective = objective;
        (settings.Title, settings.Leader) = (saved[TitleKey]?.String ?? "", saved[LeaderKey]?.String ?? "");
        (settings.MinLevel, settings.MaxLevel) = (Number(MinKey, settings.MinLevel), Number(MaxKey, settings.MaxLevel));
        // Entries that are no text or are empty are skipped, and names beyond MaxNames are dropped
        // without notice.
        foreach (var each in saved[NamesKey]?.Items ?? [])
            if (each.String is { Length: > 0 } name && settings.Names.Count < MacroAutoParty.MaxNames)
                settings.Names.Add(name);
        // Each flag passes its present value as the fallback, so a key that an older text lacks
        // keeps the default, which is true for the three sharing flags.
        settings.AutoReform = Flag(ReformKey, settings.AutoReform);
        settings.LeaveIfLeaderNot = Flag(LeaveKey, settings.LeaveIfLeaderNot);
        settings.InviteList = Flag(InviteListKey, settings.InviteList);
        settings.InviteAnyone = Flag(InviteAnyoneKey, settings.InviteAnyone);
        settings.ForceSettings = Flag(ForceKey, settings.ForceSettings);
        settings.AcceptInvite = Flag(AcceptKey, settings.AcceptInvite);
        settings.AcceptInviteList = Flag(AcceptListKey, settings.AcceptInviteList);
        settings.AcceptForm = Flag(AcceptFormKey, settings.AcceptForm);
        settings.AcceptFormList = Flag(AcceptFormListKey, settings.AcceptFormList);
        settings.ExpShare = Flag(ExpKey, settings.ExpShare);
        settings.ItemShare = Flag(ItemKey, settings.ItemShare);
        settings.AnyoneCanInvite = Flag(AnyoneKey, settings.AnyoneCanInvite);
        return settings;

        // A value of another JSON kind counts as missing: a level saved as "20" in quotes gives
        // the fallback.
        int Number(string key, int fallback) => saved[key] is { Type: JsonValue.Kind.Number } number ? number.AsInt(fallback) : fallback;
        // Flags are numbers in the text. With a fallback of true, a missing key gives 1 and so
        // true, a saved 0 gives false, and any other number gives true.
        bool Flag(string key, bool fallback) => Number(key, fallback ? 1 : 0) != 0;
    }

    public string ToJson()
    {
        var names = JsonValue.NewArray();
        foreach (var name in Names)
            names.Add(JsonValue.Of(name));
        // Flags go out as 0 or 1 because Parse accepts only numbers for them; a JSON true would be
        // ignored on the way back.
        return JsonValue.NewObject()
            .Add(ObjectiveKey, Objective).Add(TitleKey, JsonValue.Of(Title)).Add(MinKey, MinLevel).Add(MaxKey, MaxLevel).Add(ReformKey, Bit(AutoReform))
            .Add(NamesKey, names).Add(LeaveKey, Bit(LeaveIfLeaderNot)).Add(LeaderKey, JsonValue.Of(Leader))
            .Add(InviteListKey, Bit(InviteList)).Add(InviteAnyoneKey, Bit(InviteAnyone)).Add(ForceKey, Bit(ForceSettings))
            .Add(AcceptKey, Bit(AcceptInvite)).Add(AcceptListKey, Bit(AcceptInviteList)).Add(AcceptFormKey, Bit(AcceptForm)).Add(AcceptFormListKey, Bit(AcceptFormList))
            .Add(ExpKey, Bit(ExpShare)).Add(ItemKey, Bit(ItemShare)).Add(AnyoneKey, Bit(AnyoneCanInvite)).ToString();

        static int Bit(bool flag) => flag ? 1 : 0;
    }

    public bool HasName(string? name) => MacroAutoParty.FindName(Names, name) >= 0;

    /// <summary>
    /// Checks for a repeated name before checking for room, so a name already listed gives
    /// Duplicate even when the list is full. The list changes only when the result is Added.
    /// </summary>
    public AddResult AddName(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return AddResult.Empty;
        if (HasName(name))
            return AddResult.Duplicate;
        if (Names.Count >= MacroAutoParty.MaxNames)
            return AddResult.Full;
        Names.Add(name);
        return AddResult.Added;
    }

    public bool RemoveName(int index)
    {
        // The cast turns a negative index into a huge number, so one comparison refuses both ends:
        // -1 becomes 4294967295.
        if ((uint)index >= (uint)Names.Count)
            return false;
        Names.RemoveAt(index);
        // Must come after the removal, or the leader would still be found in the list.
        if (!HasName(Leader))
            Leader = "";
        return true;
    }

    /// <summary>Whether the entries on the board of parties are the same.</summary>
    public bool SameMatching(MacroAutoPartySettings? other) =>
        other != null && (Objective, Title, MinLevel, MaxLevel, SettingsFlag) == (other.Objective, other.Title, other.MinLevel, other.MaxLevel, other.SettingsFlag);

    public MacroAutoPartySettings Clone()
    {
        var clone = new MacroAutoPartySettings();
        clone.CopyFrom(this);
        return clone;
    }

    /// <summary>
    /// Overwrites every setting but keeps this object and its Names list, so whoever holds either
    /// sees the new values. Null changes nothing. A new setting has to be added here too, or Clone
    /// loses it.
    /// </summary>
    public void CopyFrom(MacroAutoPartySettings? other)
    {
        // Copying onto itself has to stop here: Names.Clear below would empty the very list that
        // is then read.
        if (other == null || other == this)
            return;
        (Objective, Title, MinLevel, MaxLevel, AutoReform) = (other.Objective, other.Title, other.MinLevel, other.MaxLevel, other.AutoReform);
        (LeaveIfLeaderNot, Leader, InviteList, InviteAnyone) = (other.LeaveIfLeaderNot, other.Leader, other.InviteList, other.InviteAnyone);
        (ForceSettings, AcceptInvite, AcceptInviteList) = (other.ForceSettings, other.AcceptInvite, other.AcceptInviteList);
        (AcceptForm, AcceptFormList) = (other.AcceptForm, other.AcceptFormList);
        (ExpShare, ItemShare, AnyoneCanInvite) = (other.ExpShare, other.ItemShare, other.AnyoneCanInvite);
        Names.Clear();
        Names.AddRange(other.Names);
    }

    /// <summary>Makes good what can't be: levels beyond the highest one, and a leader who isn't listed.</summary>
    /// <param name="serverMaxLevel">0 when the server gives none.</param>
    public void Normalize(int serverMaxLevel)
    {
        // The highest level comes first, because the lowest is measured against it. If top is 80,
        // a MaxLevel of 0 or 90 becomes 80; a MinLevel of 50 with a MaxLevel of 40 becomes 1, not
        // 40.
        var top = MacroAutoParty.MaxLevel(serverMaxLevel);
        if (MaxLevel < 1 || MaxLevel > top)
            MaxLevel = top;
        if (MinLevel < 1 || MinLevel > MaxLevel)
            MinLevel = 1;
        if ((uint)Objective >= (uint)MacroAutoParty.Objectives.Count)
            Objective = MacroAutoParty.ObjectiveHunting;
        // A leader who is found takes the spelling of the list; FindName gives a negative index
        // for one who isn't.
        Leader = MacroAutoParty.FindName(Names, Leader) is >= 0 and var listed ? Names[listed] : "";
    }
}
