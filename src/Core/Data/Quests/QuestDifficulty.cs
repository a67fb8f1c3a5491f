using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>How hard a quest is for the player.</summary>
public enum QuestDifficulty { Suits, TooEasy, TooHard }

/// <summary>From which levels on quests are too easy or too hard, and the colours in which they are offered.</summary>
public static class QuestDifficulties
{
    /// <summary>Whoever is more levels above a quest finds it too easy; below its level it is too hard.</summary>
    public const int EasyAbove = 9;

    /// <summary>0xAARRGGBB.</summary>
    public const uint SuitingColor = NpcTalk.OptionColor, EasyColor = 0xFF65AFA2, HardColor = 0xFFFF4A4A;

    public static QuestDifficulty Of(int questLevel, int playerLevel) =>
        playerLevel < questLevel ? QuestDifficulty.TooHard : playerLevel - questLevel > EasyAbove ? QuestDifficulty.TooEasy : QuestDifficulty.Suits;

    public static uint Color(QuestDifficulty? difficulty) => difficulty switch
    {
        QuestDifficulty.TooHard => HardColor,
        QuestDifficulty.TooEasy => EasyColor,
        _ => SuitingColor,
    };
}
