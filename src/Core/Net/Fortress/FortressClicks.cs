/*
 * Decides what a chosen talk line leads to, without sending or showing anything itself. Click
 * builds a request with the NPC and the fortress, picks a branch by the line's option and, for the
 * manager, by its page, and returns an action with the request that belongs to it. Send stamps the
 * kind on the request, and Ask does the same but adds a question for the player. The caller
 * carries the action out, so a request under Ask must wait for the player's consent.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What a chosen line of a talk in a fortress leads to.</summary>
public enum FortressAction
{
    /// <summary>
    /// Has to stay the first member: Click returns default for what it doesn't know, and that is
    /// the action with the value 0.
    /// </summary>
    NotHandled,
    /// <summary>The line can't be chosen.</summary>
    Nothing,
    /// <summary>Sends the request; its answer opens what the line promised.</summary>
    Send,
    /// <summary>
    /// Its request has KindBuff but no buff chosen yet; a line of the Buffs page fills in the id
    /// and comes back as Ask.
    /// </summary>
    ShowBuff,
    /// <summary>Sends the request once the player agrees.</summary>
    Ask,
    /// <summary>
    /// The request goes along with npc and fortress only; Click sets no Kind on it.
    /// </summary>
    SmithRepair,
    /// <summary>Only the guild that holds the fortress is served.</summary>
    NotOwner,
}

/// <summary>
/// A default value skips the constructor and so has a null BoxText, while one made with new and no
/// text has an empty one.
/// </summary>
public readonly record struct FortressClick(FortressAction Action, FortressRequest? Request = null, string BoxText = "");

/// <summary>Decides what follows when the player chooses a line.</summary>
public static class FortressClicks
{
    /// <param name="npc">Who is talked to.</param>
    /// <param name="officialFortress">Where he takes applications for wars; 0 for anybody else.</param>
    /// <param name="dungeon">What the server told last of the dungeon.</param>
    public static FortressClick Click(FortressTalkEntry line, uint npc, FortressNpcContext context, uint officialFortress, FortressNpcData data, FortressAnswer dungeon,
        Func<string, string?>? text, Func<uint, string?> skillName)
    {
        // The official's fortress comes from the caller, since applications go to the place he
        // serves; every other line uses that of the context.
        var request = new FortressRequest { Npc = npc, Fortress = line.Option == FortressNpc.OptionOfficial ? officialFortress : context.Fortress };
        // Stands before the test for 0, so that the way out of the dungeon works even when no
        // fortress is known.
        if (line.Option == FortressNpc.OptionDungeonExit)
            return Send(request, FortressNpc.KindDungeonExit);
        if (request.Fortress == 0)
            return default;
        return line.Option switch
        {
            FortressNpc.OptionManager => line.Page switch
            {
                FortressPage.Main => Manager(line.Index, context, request),
                FortressPage.Hire => Hire(line.Index, context, request, text),
                FortressPage.Buffs => Buff(line.Buff, request, skillName, text),
                _ => Dungeon(line.Index, dungeon, data.Dungeon(request.Fortress), request, text),
            },
            FortressNpc.OptionOfficial => Send(request, FortressNpc.KindWarInfo),
            FortressNpc.OptionBattleAide => Send(request, FortressNpc.KindStructures),
            FortressNpc.OptionGate when !context.MayMoveGate => new(FortressAction.Nothing),
            FortressNpc.OptionGate => Send(request with { Gate = (ushort)line.Index }, FortressNpc.KindGate),
            FortressNpc.OptionSmith when !context.Mine => new(FortressAction.NotOwner),
            FortressNpc.OptionSmith when line.Index == 2 => new(FortressAction.SmithRepair, request),
            FortressNpc.OptionSmith => Send(request, FortressNpc.KindSmithInfo),
            FortressNpc.OptionTrainer => Send(request, FortressNpc.KindTrainerInfo),
            _ => default,
        };
    }

    static FortressClick Send(FortressRequest request, byte kind, FortressAction action = FortressAction.Send)
    {
        request.Kind = kind;
        return new(action, request);
    }

    static FortressClick Manager(int index, FortressNpcContext context, FortressRequest request) => index switch
    {
        1 => Send(request, FortressNpc.KindTaxInfo),
        2 => Send(request, FortressNpc.KindService),
        3 when context.Mine => Send(request, FortressNpc.KindHireInfo),
        4 => Send(request, FortressNpc.KindBuff, FortressAction.ShowBuff),
        5 => Send(request, FortressNpc.KindIntroduce),
        6 => Send(request, FortressNpc.KindGpHistory),
        7 => Send(request, FortressNpc.KindDungeonInfo),
        _ => new(FortressAction.Nothing),
    };

    /// <summary>
    /// Any index but 1 and 2 means the trainer. Hired holds a bit for each helper, so a common bit
    /// with the chosen one means he is already there, and the line does nothing; the same goes for
    /// anybody but the commander.
    /// </summary>
    static FortressClick Hire(int index, FortressNpcContext context, FortressRequest request, Func<string, string?>? text)
    {
        var (who, name) = index switch
        {
            1 => (FortressNpc.HireBattleAide, "SN_FORTRESS_MANAGER_NPC_NAME_BATTLEAID"),
            2 => (FortressNpc.HireSmith, "SN_FORTRESS_MANAGER_NPC_NAME_SMITH"),
            _ => (FortressNpc.HireTrainer, "SN_FORTRESS_MANAGER_NPC_NAME_TRAINER"),
        };
        if (!context.Commander || (context.Hired & who) != 0)
            return new(FortressAction.Nothing);
        request.Hire = who;
        // Name, gold and guild points go in this order into the places of the text.
        return Ask(request, FortressNpc.KindHire, FortressText.Format(FortressText.Text(text, "UIIT_MSG_FORT_MANAGER_EMPLOY_WINDOW"),
            FortressText.Text(text, name), FortressNpc.HireGold, FortressNpc.HireGp));
    }

    static FortressClick Buff(FortressBuffRow? buff, FortressRequest request, Func<uint, string?> skillName, Func<string, string?>? text)
    {
        if (buff == null)
            return new(FortressAction.Nothing);
        request.Buff = buff.Id;
        return Ask(request, FortressNpc.KindBuff, FortressTalk.BuffLine(buff, skillName, text));
    }

    /// <summary>
    /// Pairs the line with whether the dungeon exists: (1, 0) makes it, (2, 1) enters it. Free
    /// entry is sent at once; otherwise the price is asked first, which needs the dungeon's row.
    /// (1, 1), (2, 0) and a paid entry without a row all do nothing.
    /// </summary>
    static FortressClick Dungeon(int index, FortressAnswer told, FortressDungeonRow? dungeon, FortressRequest request, Func<string, string?>? text) =>
        (index, told.DungeonCreated) switch
        {
            (1, 0) => Send(request, FortressNpc.KindDungeonCreate),
            (2, 1) when told.DungeonFree != 0 => Send(request, FortressNpc.KindDungeonEnter),
            (2, 1) when dungeon != null => Ask(request, FortressNpc.KindDungeonEnter,
                FortressText.Format(FortressText.Text(text, "UIIT_STT_GUILD_DUNGEON_CREATE_GP_GOLD_CONSUME"), dungeon.Gold, dungeon.Gp)),
            _ => new(FortressAction.Nothing),
        };

    static FortressClick Ask(FortressRequest request, byte kind, string question) => Send(request, kind, FortressAction.Ask) with { BoxText = question };
}
