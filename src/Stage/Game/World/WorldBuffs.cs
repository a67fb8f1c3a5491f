/*
 * Registers one handler for each opcode that tells of buffs, board items, linked items and
 * tickets, and turns what they read into calls on services.Buffs, where the state is kept. That
 * service may be absent, in which case the calls do nothing. The constructor hooks the handlers
 * up, while AddMine has to be called separately to enter the buffs my character already has. Two
 * packets do more: a buff put on me can also change the target and turn the camera, and some item
 * packets end in a server message.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>What the server tells of buffs, and of items that work for a while, for whoever shows them.</summary>
public sealed class WorldBuffs
{
    readonly GameData data;
    readonly WorldServices services;
    readonly WorldPeople people;
    readonly Targeting targeting;
    readonly Myself my;
    readonly ZyrCameraRig rig;

    public WorldBuffs(GameData data, WorldServices services, WorldLine line, WorldPeople people, Targeting targeting, Myself my, ZyrCameraRig rig)
    {
        (this.data, this.services, this.people, this.targeting, this.my, this.rig) = (data, services, people, targeting, my, rig);
        line.On(BuffProtocol.Added, packet => OnAdded(BuffProtocol.ReadAdded(packet, data)));
        // Goes straight to the buff service, so unlike an added buff it touches neither target nor
        // camera.
        line.On(BuffProtocol.Traced, packet => services.Buffs?.AddTraced(BuffProtocol.ReadTraced(packet, data)));
        line.On(BuffProtocol.Removed, packet =>
        {
            foreach (var token in BuffProtocol.ReadRemoved(packet))
                services.Buffs?.Ended(token);
        });
        line.On(BuffProtocol.RemainTime, OnRemainTime);
        HandleBoardItems(line);
    }

    /// <summary>Those that I bring along.</summary>
    public void AddMine()
    {
        // Brought to milliseconds, the unit of Duration. With 12.5 seconds gone, a buff of 60000
        // has 47500 left, and one of 10000 would have -2500; the lower bound makes that 1, as 0
        // would mean its full time and a negative number doesn't fit a uint.
        var since = my.Character.SecondsSince * 1000;
        foreach (var buff in my.Character.Buffs)
        {
            // 0 stands for all of its time.
            var left = buff.Duration == 0 ? 0 : (uint)Math.Max(1, buff.Duration - since);
            services.Buffs?.Add(my.UniqueId, buff.SkillId, buff.Token, left, 0, buff.IsCreator, replay: true);
        }
    }

    void OnAdded(BuffAdded added)
    {
        services.Buffs?.Add(added.TargetUid, added.SkillId, added.Token, 0, added.ExtraMs, added.IsCreator, replay: false, added.CasterUid);
        // Whoever marks me draws my eyes to himself.
        if (added.TargetUid != my.UniqueId || added.CasterUid == 0)
            return;
        // Comes before the caster is looked up, so the old target goes even when the caster isn't
        // in sight. A selection the server has yet to answer stays awaited.
        if (targeting.Target?.UniqueId != added.CasterUid)
            targeting.SetTarget(null);
        if (people.Find(added.CasterUid) is not { } caster)
            return;
        rig.TurnToward(caster.Position);
        // A skill that the data doesn't know is still told, by its number, such as #1234.
        var skill = data.Skills?.Get(added.SkillId);
        var told = ExpMessages.SkillExecuted(caster.DisplayName,
            skill == null ? $"#{added.SkillId}" : services.Text(skill.NameStrId, skill.CodeName), key => data.Names?.Get(key));
        services.Warn(told);
        services.SystemLine(told, ExpMessages.TypeAlways);
    }

    void OnRemainTime(Packet packet)
    {
        // Two layouts share this opcode. Board info is tried first, and only a packet it refuses
        // is read as a token with its time left.
        if (!BoardItems.TryReadBoardInfo(packet, out var info))
        {
            if (BuffProtocol.TryReadRemainTime(packet, out var token, out var left))
                services.Buffs?.RefreshLeft(token, left);
            return;
        }
        services.Buffs?.OnBoardItem(info);
        if (info.Mode == BoardItems.UnlockMode)
            services.ServerMessage(ServerMessages.Item, info.Message);
    }

    void HandleBoardItems(WorldLine line)
    {
        line.On(BoardItems.LinkedAdded, packet =>
        {
            if (BoardItems.TryReadLinkedAdded(packet, out var item, out var seconds, out var linked, out var count))
                services.Buffs?.OnLinkedItem(item, seconds, linked, count);
        });
        line.On(BoardItems.LinkedRemoved, packet =>
        {
            if (BoardItems.TryReadLinkedRemoved(packet, out var item, out var linked))
                services.Buffs?.OnLinkedItemRemoved(item, linked);
        });
        line.On(BoardItems.LinkedRefilled, packet =>
        {
            if (BoardItems.TryReadLinkedRefilled(packet, out var item, out var linked))
                services.Buffs?.OnLinkedItemRefilled(item, linked);
        });
        line.On(BoardItems.LinkedUsed, packet =>
        {
            if (!BoardItems.TryReadLinkedUsed(packet, out var linked, out var error))
                return;
            // 0 means that the use succeeded; any other number is shown as an item message and
            // leaves the buffs alone.
            if (error == 0)
                services.Buffs?.OnLinkedItemUsed(linked);
            else
                services.ServerMessage(ServerMessages.Item, error);
        });
        line.On(BoardItems.TicketAdded, OnTicket);
        line.On(BoardItems.TicketAdded2, OnTicket);
        // Removal takes the same call as adding, with 0 seconds and the flag set.
        line.On(BoardItems.TicketRemoved, packet =>
        {
            if (BoardItems.TryReadTicketRemoved(packet, out var item))
                services.Buffs?.OnTicket(item, 0, remove: true);
        });

        void OnTicket(Packet packet)
        {
            if (BoardItems.TryReadTicketAdded(packet, out var seconds, out var item))
                services.Buffs?.OnTicket(item, seconds, remove: false);
        }
    }
}
