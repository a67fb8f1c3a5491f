using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>What somebody learns, and how he rises by it.</summary>
static class Lessons
{
    /// <summary>Somebody learns from a beast, but never more than a level at once: what is too strong for him doesn't take the next days' work away.</summary>
    public static void Teach(Village village, PracticeCharacter who, Creature beast)
    {
        var gain = (uint)Math.Min(Bestiary.Of(beast.Body).Teaches, ObjectTables.ExperienceOf(who.Level));
        Learn(village, who, beast, gain, beast.Rarity > 0 ? (uint)ExpProtocol.SkillExpPerPoint : 20);
    }

    /// <summary>Somebody learns just so much, whatever day it is.</summary>
    public static void Learn(Village village, PracticeCharacter who, Inhabitant source, uint gain, uint skillExperience = 0)
    {
        var packet = Notices.Of(ExpProtocol.Update, source);
        packet.WriteUInt64(gain);
        packet.WriteUInt64(skillExperience);
        packet.WriteUInt8(0);
        who.Experience += gain;
        var rises = who.Experience >= ObjectTables.ExperienceOf(who.Level);
        while (who.Experience >= ObjectTables.ExperienceOf(who.Level))
        {
            who.Experience -= ObjectTables.ExperienceOf(who.Level++);
            who.FreePoints += PracticeCharacter.PointsPerLevel;
        }
        if (rises)
            packet.WriteUInt16(who.FreePoints);
        var client = village.ClientOf(who);
        client?.Send(packet);
        who.SkillExperience += skillExperience;
        while (who.SkillExperience >= ExpProtocol.SkillExpPerPoint)
        {
            who.SkillExperience -= ExpProtocol.SkillExpPerPoint;
            who.SkillPoints++;
            client?.Send(Notices.SkillPoints(who));
        }
        if (!rises)
            return;
        // Whoever has fallen still lies there: he could never rise if he were well.
        if (!who.IsDead)
            (who.Health, who.Mana) = (who.MostHealth, who.MostMana);
        village.Tell(who, Notices.Of(CombatProtocol.LevelUp, who));
        village.Tell(who, Notices.Health(who));
        client?.Send(Notices.Mana(who));
        client?.Send(CharacterRecords.Stats(who));
    }
}
