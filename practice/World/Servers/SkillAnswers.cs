using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Teaches skills and masteries for skill points, and takes levels back for a potion each.</summary>
sealed class SkillAnswers(ServerSwitches switches) : ISubject
{
    const byte Accepted = 1, Refused = 2;
    const ushort CantLearn = 0x3401, TooFewPoints = 0x340A;
    const ushort TooFewForMastery = 0x3802, MasteriesTooHigh = 0x3804, HighAsCharacter = 0x3805;
    const ushort NotLearned = 0x7801, InvalidLevel = 0x7802, NotEnoughGold = 0x7804, NotEnoughPotions = 0x7805, NeededByOthers = 0x7806;

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(SkillLearnProtocol.LearnSkillRequest, LearnSkill);
        server.OnPlayer(SkillLearnProtocol.RaiseMasteryRequest, RaiseMastery);
        server.OnPlayer(SkillEditProtocol.WithdrawSkillRequest, ForgetSkill);
        server.OnPlayer(SkillEditProtocol.WithdrawMasteryRequest, ForgetMastery);
    }

    void LearnSkill(ServerClient client, PracticeCharacter who, Packet request)
    {
        var skill = request.ReadUInt32();
        var isFirst = Names.Skills.First(skill) == skill;
        var error = !SkillTables.Kinds.TryGetValue(skill, out var kind) || who.Skills.Contains(skill) || (isFirst ? who.LevelOf(skill) > 0 : !who.Skills.Contains(skill - 1)) ||
            who.Masteries.GetValueOrDefault(kind.Mastery) < kind.MasteryLevel || kind.Needs != 0 && !Has(who, kind.Needs) ? CantLearn
            : who.SkillPoints < kind.Points ? TooFewPoints : (ushort)0;
        if (error == 0)
        {
            if (!isFirst)
                who.Skills.Remove(skill - 1);
            who.Skills.Add(skill);
            Pay(client, who, kind!.Points);
            client.Send(CharacterRecords.Stats(who));
        }
        Answer(client, SkillLearnProtocol.LearnSkillResponse, error, skill);
    }

    void RaiseMastery(ServerClient client, PracticeCharacter who, Packet request)
    {
        var (mastery, step) = (request.ReadUInt32(), request.ReadUInt8());
        var isKnown = who.Masteries.TryGetValue(mastery, out var level);
        var cost = level == 0 ? 0 : ObjectTables.MasteryPoints; // the first step is free
        var error = step != SkillLearnProtocol.MasteryStep || !isKnown || level >= who.Level ? HighAsCharacter
            : switches.MasteryLimit != 0 && who.Masteries.Values.Sum(static each => each) >= switches.MasteryLimit ? MasteriesTooHigh
            : who.SkillPoints < cost ? TooFewForMastery : (ushort)0;
        if (error == 0)
        {
            who.Masteries[mastery] = ++level;
            if (cost > 0)
                Pay(client, who, cost);
        }
        Answer(client, SkillLearnProtocol.RaiseMasteryResponse, error, mastery, level);
    }

    void ForgetSkill(ServerClient client, PracticeCharacter who, Packet request)
    {
        var (potion, skill, target) = (request.ReadUInt32(), request.ReadUInt32(), request.ReadUInt8());
        var (first, level) = (Names.Skills.First(skill), Names.Skills.LevelOf(skill));
        var left = first + (uint)Math.Max(0, target - 1);
        var lost = Enumerable.Range(target + 1, Math.Max(0, level - target)).Select(each => first + (uint)each - 1).ToArray();
        var error = !who.Skills.Contains(skill) ? NotLearned : lost.Length == 0 ? InvalidLevel
            : who.Skills.Any(each => lost.Contains(SkillTables.Kinds[each].Needs)) ? NeededByOthers
            : TakePotions(client, who, potion, lost.Length, lost.Sum(each => (long)SkillWithdrawal.GoldStep(SkillTables.Kinds[each].MasteryLevel, WorldTables.GoldToForget)));
        if (error == 0)
        {
            who.Skills.Remove(skill);
            if (target > 0)
                who.Skills.Add(left);
            GiveBack(client, who, potion, (uint)lost.Sum(each => SkillTables.Kinds[each].Points));
            client.Send(CharacterRecords.Stats(who));
        }
        Answer(client, SkillEditProtocol.WithdrawSkillResponse, error, left);
    }

    void ForgetMastery(ServerClient client, PracticeCharacter who, Packet request)
    {
        var (potion, mastery, target) = (request.ReadUInt32(), request.ReadUInt32(), request.ReadUInt8());
        var level = who.Masteries.GetValueOrDefault(mastery);
        var error = level == 0 ? NotLearned : target == 0 || target >= level ? InvalidLevel
            : who.Skills.Any(each => SkillTables.Kinds[each].Mastery == mastery && SkillTables.Kinds[each].MasteryLevel > target) ? NeededByOthers
            : TakePotions(client, who, potion, level - target, SkillWithdrawal.MasteryGoldCost(level, level - target, WorldTables.GoldToForget));
        if (error == 0)
        {
            who.Masteries[mastery] = target;
            GiveBack(client, who, potion, (uint)(level - target) * ObjectTables.MasteryPoints);
        }
        Answer(client, SkillEditProtocol.WithdrawMasteryResponse, error, mastery, target);
    }

    static bool Has(PracticeCharacter who, uint skill) =>
        who.Skills.Any(each => each >= skill && Names.Skills.First(each) == Names.Skills.First(skill));

    /// <summary>0 when there was enough.</summary>
    /// <param name="gold">For whoever helps.</param>
    static ushort TakePotions(ServerClient client, PracticeCharacter who, uint potion, int count, long gold)
    {
        var stack = who.Belongings.Places.FirstOrDefault(each => each.Value.Item == potion && each.Value.Count >= count);
        if (potion is not (Names.Objects.Forgetting or Names.Objects.Bitters) || stack.Value.Count == 0)
            return NotEnoughPotions;
        if (potion == Names.Objects.Bitters)
        {
            if (who.Belongings.Gold < (ulong)gold)
                return NotEnoughGold;
            who.Belongings.Gold -= (ulong)gold;
            client.Send(Notices.Gold(who));
        }
        who.Belongings.TakeSome(stack.Key, (uint)count);
        client.Used(stack.Key, stack.Value.Count - (uint)count, stack.Value.Type);
        return 0;
    }

    /// <summary>Whoever helps keeps a fifth.</summary>
    static void GiveBack(ServerClient client, PracticeCharacter who, uint potion, uint points)
    {
        who.SkillPoints += potion == Names.Objects.Bitters ? points - points / 5 : points;
        client.Send(Notices.SkillPoints(who));
    }

    static void Pay(ServerClient client, PracticeCharacter who, uint points)
    {
        who.SkillPoints -= points;
        client.Send(Notices.SkillPoints(who));
    }

    static void Answer(ServerClient client, ushort opcode, ushort error, uint id, params ReadOnlySpan<byte> rest)
    {
        var answer = new Packet(opcode);
        answer.WriteUInt8(error == 0 ? Accepted : Refused);
        if (error != 0)
            answer.WriteUInt16(error);
        else
        {
            answer.WriteUInt32(id);
            answer.WriteUInt8Array(rest);
        }
        client.Send(answer);
    }
}
