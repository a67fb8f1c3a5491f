/*
 * Holds the numbers that requests to a fortress's people share with the answers, and decodes those
 * answers. TryRead takes the kind and the result, then either a refusal's error code or, through
 * ReadPayload, the fields of that kind. Both draw on one KeepReader, so the order of the reads is
 * the layout of the packet. FortressRequest writes the same kinds, while FortressTalk and
 * FortressNpcContext use the posts, prices and colors to decide which lines a player sees.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The services of a fortress: what its people are asked for, and what they answer.</summary>
public static partial class FortressNpc
{
    public const ushort Request = 0x705E, Answer = Data.WorldMapFortress.ManageOpcode;

    // Requests and answers share these numbers.
    public const byte KindTaxInfo = 0, KindTaxChange = 1, KindTaxLevy = 2, KindHireInfo = 3, KindHire = 4, KindService = 5, KindWarInfo = 6, KindWarApply = 7, KindWarCancel = 8,
        KindBuild = 10, KindUpgrade = 11, KindRepair = 12, KindSmithInfo = 13, KindSmithMake = 14, KindSmithCancel = 15, KindSmithTake = 16, KindTrainerInfo = 17,
        KindTrainerMake = 18, KindTrainerCancel = 19, KindTrainerTake = 20, KindGate = 21, KindDismiss = 22, KindDestroyed = 23, KindStructures = 24, KindIntroduce = 25,
        KindIntroduceChange = 26, KindGpHistory = 27, KindBuff = 28, KindDungeonInfo = 29, KindDungeonCreate = 30, KindDungeonEnter = 31, KindDungeonExit = 32;

    /// <summary>Those whom the guild can hire, a bit each, and what one costs.</summary>
    public const byte HireBattleAide = 1, HireSmith = 2, HireTrainer = 4;
    /// <summary>
    /// FortressTalk.HirePage writes both prices into its lines. A request to hire carries only the
    /// bit of who is hired, so a change here alters the text and not what is sent.
    /// </summary>
    public const uint HireGold = 30_000, HireGp = 3_000;

    /// <summary>What a member of the guild does in its fortress.</summary>
    public const byte PostCommander = GuildProtocol.PositionCommander, PostSubCommander = GuildProtocol.PositionSubCommander, PostBattleManager = GuildProtocol.PositionBattleManager,
        PostProductManager = GuildProtocol.PositionProductManager, PostTrainerManager = GuildProtocol.PositionTrainerManager;

    /// <summary>0xAARRGGBB: lines of a talk, those that can't be chosen, and refusals.</summary>
    public const uint OptionColor = 0xFFEFDAA4, RedColor = 0xFFFF4A4A, MessageColor = 0xFFDBC99B;

    public const int MaxTextBytes = 4096;

    public const string NotOwnerKey = "UIIT_MSG_GUILDERR_PERMISSION_DENIED", NoRepairKey = "UIIT_MSG_STRGERR_THERE_IS_NO_ITEM_TO_REPAIR",
        TaxLevyCompleteKey = "UIIT_MSG_FORT_MANAGER_TAXLEVY_COMPLETE", TaxChangeCompleteKey = "UIIT_MSG_FORT_MANAGER_TAXCHANGE_COMPLETE",
        BuildCompleteKey = "UIIT_MSG_FORT_BATTLEAIDE_CONSTRUCTION_COMPLETE", UpgradeCompleteKey = "UIIT_MSG_FORT_BATTLEAIDE_UPGRADE_COMPLETE",
        RepairCompleteKey = "UIIT_MSG_FORT_BATTLEAIDE_REPAIR_COMPLETE", DismissCompleteKey = "UIIT_MSG_FORT_COMMON_DISMISS_COMPLETE",
        BuffCompleteKey = "UIIT_MSG_FORTRESS_BUFF";

    /// <summary>Reads an answer whole, or not at all.</summary>
    public static bool TryRead(Packet? packet, out FortressAnswer answer)
    {
        // Only this result is followed by an error code. One that is neither this nor accepted
        // leaves just the kind and the result.
        const byte refused = 2;

        var read = new KeepReader(packet);
        var told = new FortressAnswer { Kind = read.U8(), Result = read.U8() };
        if (told.Result == refused)
            told.Error = read.U16();
        else if (told.Accepted)
            ReadPayload(read, told);
        // Missed is asked once, after all the reads, so a packet that ends halfway gives a blank
        // answer and false, not a half-filled one.
        answer = read.Missed ? new() : told;
        return !read.Missed;
    }

    static void ReadPayload(KeepReader read, FortressAnswer into)
    {
        // The right side of a tuple is evaluated from left to right, so moving a call there
        // changes which bytes it gets. Kinds without a case, such as KindDismiss and KindBuff,
        // keep only their kind and result.
        switch (into.Kind)
        {
            // The tax is signed but travels as 16 raw bits: 0xFFFF becomes -1.
            // FortressRequest.ToPacket casts the other way.
            case KindTaxInfo:
                (into.Fortress, into.Tax, into.Gold) = (read.U32(), (short)read.U16(), read.U64());
                break;
            case KindTaxChange:
                into.Tax = (short)read.U16();
                break;
            case KindTaxLevy:
                into.Gold = read.U64();
                break;
            case KindHireInfo or KindHire:
                into.Hired = read.U8();
                break;
            case KindService:
                (into.Time0, into.Time1, into.Applied) = (ReadTime(read, weekday: true), ReadTime(read, weekday: true), read.U8());
                break;
            case KindWarInfo:
                (into.Time0, into.Time1, into.Time2, into.Time3) = (ReadTime(read), ReadTime(read), ReadTime(read), ReadTime(read));
                into.MyApplication = read.U8() != 0;
                // The fortress and the type follow only when the flag isn't 0.
                if (into.MyApplication)
                    (into.MyApplicationFortress, into.MyApplicationType) = (read.U32(), read.U8());
                break;
            // Whether an application stands isn't read but follows from the kind: true after
            // applying, false after cancelling.
            case KindWarApply or KindWarCancel:
                (into.MyApplication, into.MyApplicationFortress, into.MyApplicationType) = (into.Kind == KindWarApply, read.U32(), read.U8());
                break;
            case KindBuild:
                (into.Fortress, into.Zone) = (read.U32(), read.U32());
                break;
            case KindUpgrade:
                (into.Fortress, into.Zone, into.UpgradeType) = (read.U32(), read.U32(), read.U8());
                break;
            case KindRepair:
                (into.Fortress, into.Zone, into.Hp) = (read.U32(), read.U32(), read.U32());
                break;
            case KindSmithInfo or KindTrainerInfo:
                (into.Fortress, into.Producing) = (read.U32(), read.U8() != 0);
                if (into.Producing)
                    (into.Item, into.Count, into.Done, into.SecondsLeft) = (read.U32(), read.U16(), read.U8() != 0, read.U64());
                break;
            // No flag is read here: an accepted order means that work has begun, so Producing is
            // set outright.
            case KindSmithMake or KindTrainerMake:
                (into.Fortress, into.Item, into.Count, into.SecondsLeft, into.Producing) = (read.U32(), read.U32(), read.U16(), read.U64(), true);
                break;
            case KindSmithCancel or KindTrainerCancel:
                (into.Fortress, into.Item) = (read.U32(), read.U32());
                break;
            case KindSmithTake or KindTrainerTake:
                (into.Fortress, into.Item, into.Count) = (read.U32(), read.U32(), read.U16());
                break;
            case KindGate:
                (into.Fortress, into.Zone, into.Gate) = (read.U32(), read.U32(), read.U16());
                break;
            case KindDestroyed:
                into.Zone = read.U32();
                break;
            case KindStructures:
                into.Fortress = read.U32();
                for (var count = read.Count(2 * sizeof(uint)); count > 0; count--)
                    into.Structures.Add((read.U32(), read.U32()));
                break;
            case KindIntroduce:
                (into.Fortress, into.Text) = (read.U32(), read.Text(MaxTextBytes, lines: true));
                break;
            case KindGpHistory:
                // Time, Gp and Use take 4 + 4 + 1 = 9 bytes, which leaves 2 for the shortest name.
                const int leastRow = 11;
                for (var count = read.Count(leastRow); count > 0; count--)
                    into.History.Add(new() { Time = read.U32(), Name = read.Text(MaxTextBytes), Gp = read.U32(), Use = read.U8() });
                break;
            case KindDungeonInfo:
                (into.DungeonMade, into.DungeonCreated) = (read.U8(), read.U8());
                // The number of those inside is there only for a dungeon that exists, and it
                // stands before the last byte. The bytes 1, 1, 5, 0 give 5 inside and 0 for
                // DungeonFree; 1, 0, 0 skip the number, and the last 0 is DungeonFree again.
                if (into.DungeonCreated == 1)
                    into.DungeonInside = read.U8();
                into.DungeonFree = read.U8();
                break;
        }
    }

    /// <param name="weekday">The long form has the day of the week.</param>
    static FortressTime ReadTime(KeepReader read, bool weekday = false)
    {
        // The weekday stands between the day and the hour, so it must be read in its place. With
        // it, 5, 12, 3, 20, 30 is the 12th of May, weekday 3, at 20:30. The short form leaves the
        // weekday at 0, which is also Sunday's number, so FortressText.Weekday suits only the long
        // form.
        var (month, day) = (read.U8(), read.U8());
        return new(month, day, weekday ? read.U8() : (byte)0, read.U8(), read.U8());
    }
}
