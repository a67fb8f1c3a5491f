using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Takes learned levels back, for a potion each. Skills of this world have one level.</summary>
static class SkillAnswers
{
    const byte Accepted = 1, Refused = 2, SkillPoints = 2;
    const ushort NotLearned = 0x7801, InvalidLevel = 0x7802, NotEnoughGold = 0x7804, NotEnoughPotions = 0x7805;

    public static void AddTo(PacketServer server)
    {
        server.OnPlayer(SkillEditProtocol.WithdrawSkillRequest, (client, who, request) =>
        {
            var (potion, skill, target) = (request.ReadUInt32(), request.ReadUInt32(), request.ReadUInt8());
            var error = !who.Skills.Contains(skill) ? NotLearned : target != 0 ? InvalidLevel : Pay(client, who, potion, 1, SkillWithdrawal.GoldStep(1, WorldTables.GoldToForget));
            if (error == 0)
                who.Skills.Remove(skill);
            Answer(client, who, SkillEditProtocol.WithdrawSkillResponse, error, skill, 10);
        });
        server.OnPlayer(SkillEditProtocol.WithdrawMasteryRequest, (client, who, request) =>
        {
            var (potion, mastery, target) = (request.ReadUInt32(), request.ReadUInt32(), request.ReadUInt8());
            var level = who.MasteryLevel(mastery);
            var error = level == 0 ? NotLearned : target == 0 || target >= level ? InvalidLevel
                : Pay(client, who, potion, level - target, SkillWithdrawal.MasteryGoldCost(level, level - target, WorldTables.GoldToForget));
            if (error == 0)
                who.Forgotten[mastery] = who.Level - target;
            Answer(client, who, SkillEditProtocol.WithdrawMasteryResponse, error, mastery, (uint)(level - target) * ObjectTables.MasteryPoints, target);
        });
    }

    /// <summary>0 when there was enough.</summary>
    /// <param name="gold">For whoever helps.</param>
    static ushort Pay(ServerClient client, PracticeCharacter who, uint potion, int count, long gold)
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
        var used = new Packet(InventoryProtocol.UseResponse);
        used.WriteUInt8Array([Accepted, stack.Key]);
        used.WriteUInt16(stack.Value.Count - (uint)count);
        used.WriteUInt16(stack.Value.Type.Value);
        client.Send(used);
        return 0;
    }

    static void Answer(ServerClient client, PracticeCharacter who, ushort opcode, ushort error, uint id, uint points, params ReadOnlySpan<byte> rest)
    {
        var answer = new Packet(opcode);
        answer.WriteUInt8(error == 0 ? Accepted : Refused);
        if (error != 0)
            answer.WriteUInt16(error);
        else
        {
            answer.WriteUInt32(id);
            answer.WriteUInt8Array(rest);
            who.SkillPoints += points;
            var notice = new Packet(StateProtocol.Points);
            notice.WriteUInt8(SkillPoints);
            notice.WriteUInt32(who.SkillPoints);
            notice.WriteUInt8(0);
            client.Send(notice);
        }
        client.Send(answer);
    }
}
