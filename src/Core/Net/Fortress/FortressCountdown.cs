using System.Text;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the player is told of the war for a fortress while it runs: how long until he may go on, and what he has done.</summary>
public static class FortressCountdown
{
    const string NameKey = "UIIT_STT_FORT_OFFICAL_FORTRESSNAME", OccupierKey = "UIIT_STT_FORT_OFFICAL_OCCUPYGUILD";
    const string EnterLabelKey = "UIIT_STT_FORT_ETC_ENTER_COUNTDOWN", EnterNoticeKey = "UIIT_MSG_FORT_ETC_ENTER_COUNTDOWN";
    const string HeartLabelKey = "UIIT_STT_FORT_ETC_ATTACK_FORT_STONE_COUNTDOWN", HeartNoticeKey = "UIIT_MSG_FORT_ATTACK_FORT_STONE_COUNTDOWN";

    /// <summary>Whether to tell the player how many seconds are left.</summary>
    public static bool NoticeDue(uint seconds) => seconds != 0 && (seconds % 60 == 0 || seconds <= 30 || seconds == 90);

    /// <param name="heart">Until the heart may be attacked; otherwise, until the fortress may be entered.</param>
    public static string Notice(Func<string, string?>? text, bool heart, uint seconds) => GameTextFormat.Fill(heart
        ? Say(text, HeartNoticeKey, "It is allowed to attack Fortress Heart after %d seconds.")
        : Say(text, EnterNoticeKey, "It is allowed to enter the fortress after %d seconds."), [seconds]);

    /// <summary>What the mark of the war says.</summary>
    /// <param name="enter">Seconds until the fortress may be entered.</param>
    /// <param name="heart">Seconds until its heart may be attacked.</param>
    public static string FortressTooltip(Func<string, string?>? text, string? name, string? occupier, uint enter, uint heart)
    {
        var tip = new StringBuilder(160);
        tip.Append(Say(text, NameKey, "Fortress name")).Append(" : ").Append(name).Append('\n');
        tip.Append(Say(text, OccupierKey, "Occupying guild")).Append(" : ").Append(occupier);
        Add(Say(text, EnterLabelKey, "Period available of entering the fortress"), enter);
        Add(Say(text, HeartLabelKey, "Period available of attacking the heart"), heart);
        return tip.ToString();

        void Add(string label, uint seconds)
        {
            if (seconds == 0)
                return;
            tip.Append('\n').Append(label).Append(" : ");
            if (seconds >= 60)
                tip.Append(seconds / 60).Append(Say(text, "PARAM_MINUTE", "Minute")).Append(' ');
            tip.Append(seconds % 60).Append(Say(text, "PARAM_SECOND", "Second")).Append(' ');
        }
    }

    /// <summary>What the mark of the player's own rank says.</summary>
    public static string GradeTooltip(Func<string, string?>? text, byte rank, uint kills, uint deaths) =>
        $"{(FortressBattleRanks.TitleKey(rank) is { } title ? Say(text, title, "") : "")}\n" +
        $"{GameTextFormat.Fill(Say(text, "UIIT_STT_FORT_PK_NUM_01", "Current PK number: %d"), [kills])}\n" +
        GameTextFormat.Fill(Say(text, "UIIT_STT_FORT_PK_NUM_02", "Current number subject to PK: %d"), [deaths]);

    /// <summary>Reads what the player has done, from a notice of the kind <see cref="FortressBook.MyGrade"/>.</summary>
    public static bool ReadGrade(Packet? packet, out uint kills, out uint deaths)
    {
        var read = new KeepReader(packet);
        var kind = read.U8();
        read.Skip(sizeof(uint));
        (kills, deaths) = (read.U32(), read.U32());
        if (kind == FortressBook.MyGrade && !read.Missed)
            return true;
        (kills, deaths) = (0, 0);
        return false;
    }

    static string Say(Func<string, string?>? text, string key, string fallback) => text?.Invoke(key) is { Length: > 0 } found && found != key ? found : fallback;
}
