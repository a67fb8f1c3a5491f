using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

// What pets carry, and what they can do for a time only.
sealed partial class PetAnswers
{
    const uint BagJob = 1;

    static readonly TimeSpan courageLasts = TimeSpan.FromMinutes(10);
    public static readonly TimeSpan RentLasts = TimeSpan.FromDays(7);

    public bool Change(ServerClient client, PracticeCharacter who, Packet request)
    {
        var operation = request.GetBytes()[0];
        if (operation is not (InventoryProtocol.OpMoveInCos or InventoryProtocol.OpPetGives or InventoryProtocol.OpPetTakes))
            return false;
        var pet = PetOf(who, request.ReadUInt32());
        var (from, to) = (request.ReadUInt8(), request.ReadUInt8());
        var count = operation == InventoryProtocol.OpMoveInCos ? request.ReadUInt16() : (ushort)0;
        // What a packhorse carries is only traded.
        if (operation switch
            {
                InventoryProtocol.OpMoveInCos => pet?.Load?.Move(from, to, count),
                InventoryProtocol.OpPetGives => (pet as Piglet)?.Load.Give(who.Belongings, from, to),
                _ => (pet as Piglet)?.Load.Put(who.Belongings, from, to),
            } != true)
        {
            BagAnswers.Refuse(client, InvalidTarget);
            return true;
        }
        var answer = new Packet(InventoryProtocol.MoveResponse);
        answer.WriteUInt8Array([Accepted, operation]);
        answer.WriteUInt32(pet!.Id);
        answer.WriteUInt8Array([from, to]);
        if (operation == InventoryProtocol.OpMoveInCos)
            answer.WriteUInt16(count);
        client.Send(answer);
        return true;
    }

    /// <summary>Whoever fights is brave for a while once called. Piglets are rented, and so are their bags.</summary>
    void TellGifts(ServerClient client, Companion companion)
    {
        if (companion is not Pet pet)
            return;
        if (pet is not Piglet && pet.Called + courageLasts - ServerTime.UtcNow is var left && left > TimeSpan.Zero)
        {
            var (begins, lasts, token) = (Notices.Of(BuffProtocol.Added, pet), new Packet(BuffProtocol.RemainTime), fights.NewCast());
            begins.WriteUInt32Array<uint>([Names.Skills.Guard, token]);
            village.Tell(pet, begins);
            lasts.WriteUInt8(PetBuffViewerRules.SkillTimeKind);
            lasts.WriteUInt32Array<uint>([pet.Id, token, (uint)left.TotalMilliseconds]);
            client.Send(lasts);
            village.After(left, client, () =>
            {
                // By now its number may be another one's.
                if (!village.Holds(pet))
                    return;
                var ended = new Packet(BuffProtocol.Removed);
                ended.WriteUInt8(1);
                ended.WriteUInt32(token);
                village.Tell(pet, ended);
                var over = new Packet(CosTimedJobs.Ended);
                over.WriteUInt32Array<uint>([pet.Id, 0]);
                over.WriteUInt8(0);
                client.Send(over);
            });
        }
        if (pet is not Piglet)
            return;
        var scroll = new Packet(AlchemyProtocol.ItemUpdateOpcode);
        scroll.WriteUInt8Array([ScrollOf(pet), ItemUpdate.FlagState | ItemUpdate.FlagTime, Goods.PetIsOut]);
        scroll.WriteUInt32((uint)(pet.Called + RentLasts - ServerTime.UtcNow).TotalSeconds);
        // It may lie in a storage by now.
        if (pet.Owner.Belongings.Places.GetValueOrDefault(ScrollOf(pet)).Item == ItemOf(pet))
            client.Send(scroll);
        var rented = new Packet(CosTimedJobs.Started);
        rented.WriteUInt32Array<uint>([pet.Id, BagJob, (uint)(pet.Called + RentLasts - ServerTime.UtcNow).TotalSeconds]);
        rented.WriteUInt8(CosTimedJobs.InventoryJob);
        client.Send(rented);
    }
}
