/*
 * Shows the player's buffs as icons and keeps the board in step with the active buffs. PutOnBoard
 * makes an entry from a buff's skill, and the buff's IsOnBoard flag remembers that it has an icon
 * until death or the board itself takes it away. MarkStopped is a separate pass that compares the
 * upper icons with the skills that show on the player and marks those without effect. The lists it
 * works with are fields that are filled again on each pass.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Audio;

namespace ZyrMobile.Stage.Game;

// The player's buffs as icons: what they say, and which have no effect for now.
public sealed partial class ZyrBuffs
{
    const double StopPassSeconds = 1;
    const int MostDecoParams = 255;

    readonly List<uint> upperKeys = [], upperSkills = [], dropped = [];
    readonly List<bool> upperStopped = [];
    readonly HashSet<uint> myDecoSkills = [];
    readonly List<SkillInfo> decoSkills = [];
    readonly List<IReadOnlyList<int>> decoParams = [];
    BuffTooltip.StopEntry[] stops = [];
    double nextStopPass;
    Action? markStopped;

    /// <summary>The server told anew how long a buff lasts.</summary>
    public void RefreshLeft(uint token, uint msLeft)
    {
        // A time of 0 is ignored, and so is a buff without an end, whose total is negative.
        if (token != 0 && msLeft != 0 && active.TryGetValue(token, out var buff) && buff.IsOnBoard && BuffTooltip.TotalMs(buff.Skill, 0) >= 0)
            Board?.SetLeft(token, msLeft);
    }

    /// <summary>Icons go; the server ends the buffs.</summary>
    public void OnMyDeath()
    {
        dropped.Clear();
        // The board lists the keys of the icons it dropped. Their buffs stay in active and only
        // lose the flag.
        Board?.ResetAtDeath(id => BuffBoardRules.BuffStaysAtDeath(id, data?.Skills?.Get(id)), dropped);
        foreach (var key in dropped)
            if (active.TryGetValue(key, out var buff))
                buff.IsOnBoard = false;
    }

    /// <summary>
    /// A traced buff may show before it runs, but not in a replay; any other buff has to run.
    /// </summary>
    bool IsOnBoard(Active buff, bool replay) =>
        buff.Skill.HasIcon && BuffTooltip.OnBoard(buff.Skill) && (buff.IsTraced
            ? HudRules.TracedOnBoard(buff.Skill.Params) && (!replay || buff.Runs)
            : buff.Runs);

    void PutOnBoard(Active buff, uint msLeft, uint extraMs)
    {
        var (skill, rights) = (buff.Skill, CancelRights(buff.Skill));
        var total = BuffTooltip.TotalMs(skill, extraMs);
        var (title, details) = BuffTooltip.IsPseudoState(skill.Id)
            ? (BuffTooltip.NameText(skill.NameStrId, GameText), Broken(skill.TooltipStrId))
            : (BuffTooltip.Title(BuffTooltip.NameText(skill.NameStrId, GameText), skill.NameStrId, skill.Level, GameText), Details(skill));
        // A negative total means endless and is stored as Ends and Total 0. Otherwise Ends is a
        // moment of the real clock in seconds: with 30000 ms left at 100, it is 130.
        Board?.Add(new()
        {
            Key = buff.Key, SkillId = skill.Id, Token = buff.Token, Picture = IconFile.Of(skill.IconPath), Name = title, Details = details,
            Target = buff.TargetName, Lower = buff.IsLower, Linked = rights.Lnks, Cancel = BuffProtocol.CanCancel(skill.Id, known: true, rights),
            Endless = total < 0, Ends = total < 0 ? 0 : Clock.Real + BuffTooltip.LeftMs(total, msLeft) / 1000d, Total = total < 0 ? 0 : total / 1000d,
            Premium = BuffTooltip.PremiumAccess(skill.NameStrId, LobbyProtocol.OrdinaryService),
        });
        // Stays false without a board, so later calls don't look for an icon that was never made.
        buff.IsOnBoard = Board != null;
    }

    string Details(SkillInfo skill)
    {
        var lines = new List<string>();
        SkillParams.Lines(skill, SkillOf, ChainOf, buff: true, GameText, lines);
        return BuffTooltip.Body(Broken(skill.DescStrId), lines);
    }

    /// <summary>A text with its lines broken, empty when it is missing.</summary>
    string Broken(string? key) => UiText.TextListBreaks(BuffTooltip.NameText(key, GameText));

    SkillInfo? SkillOf(uint id) => data?.Skills?.Get(id);
    uint ChainOf(uint id) => SkillOf(id)?.ChainCode ?? 0;

    /// <summary>The board itself let a state run out that shows as a buff.</summary>
    void BoardEntryGone(uint key, bool inUpper)
    {
        if (active.TryGetValue(key, out var buff))
            buff.IsOnBoard = false;
        if (inUpper)
            PlayGone();
    }

    static void PlayGone() => ZyrAudio.Instance.PlaySound(InterfaceSounds.BuffEnds);

    void MarkStopped()
    {
        myDecoSkills.Clear();
        if (Board == null || !byOwner.TryGetValue(Me, out var mine))
            return;
        foreach (var buff in mine)
            if (buff.IsDecorated)
                myDecoSkills.Add(buff.Skill.Id);
        if (myDecoSkills.Count == 0)
            return;
        Board.UpperBuffKeys(upperKeys, upperSkills, upperStopped);
        // Grows to the capacity of the list, not its count, so that one more icon seldom needs a
        // new array. With 5 keys and a capacity of 8 it gets 8 places, and the span below covers
        // just the 5 in use.
        if (stops.Length < upperKeys.Count)
            stops = new BuffTooltip.StopEntry[upperKeys.Capacity];
        var entries = stops.AsSpan(0, upperKeys.Count);
        for (var i = 0; i < entries.Length; i++)
            entries[i] = new(SkillOf(upperSkills[i])?.Params, false, upperStopped[i]);
        // The pass works on the entries in place; when it returns false, the board is left as it
        // is.
        if (!BuffBoardRules.StopPass(entries, upperSkills, myDecoSkills, DecoParamsOf(Me)))
            return;
        // Goes by position, so the upper icons must keep their order from UpperBuffKeys up to
        // here.
        for (var i = 0; i < entries.Length; i++)
            Board.SetStoppedAt(i, entries[i].Stopped);
    }

    /// <summary>Parameters of all that shows on somebody. The list is used again.</summary>
    List<IReadOnlyList<int>> DecoParamsOf(uint owner)
    {
        // DecoSkillsOf appends and counts what is already there towards its limit, so the list has
        // to be empty first.
        decoSkills.Clear();
        decoParams.Clear();
        DecoSkillsOf(owner, decoSkills, MostDecoParams);
        foreach (var skill in decoSkills)
            decoParams.Add(skill.Params);
        return decoParams;
    }
}
