using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

// Wolves are hurt and hungry, and they fall; something helps against each.
sealed partial class PetAnswers
{
    const uint Healing = 300;
    const ushort Meal = 3000;

    static readonly TimeSpan bodyStays = TimeSpan.FromSeconds(6);

    /// <summary>Gives a wolf something from the bag, or wakes one that has fallen; false for anything else there.</summary>
    bool Treat(ServerClient client, PracticeCharacter who, Goods goods, byte place, Packet request)
    {
        if (goods.Item is not (Names.Objects.Broth or Names.Objects.Meat or Names.Objects.Herb))
            return false;
        request.ReadUInt16(); // its kind
        var isHerb = goods.Item == Names.Objects.Herb;
        var collar = isHerb ? request.ReadUInt8() : (byte)0;
        // Whoever has chosen his horse means the wolf all the same.
        var wolf = isHerb ? null : PetOf(who, request.ReadUInt32()) as TameWolf ?? PetsOf(who).OfType<TameWolf>().FirstOrDefault();
        if (isHerb ? who.Belongings.Places.GetValueOrDefault(collar).Pet != Goods.PetHasFallen : wolf is not { IsDead: false })
        {
            client.RefuseUse(InvalidTarget);
            return true;
        }
        var isBroth = goods.Item == Names.Objects.Broth;
        if (wolf != null && (isBroth ? wolf.Health == TameWolf.MostHealth : wolf.Fed == TameWolf.Full))
        {
            client.RefuseUse();
            client.Send(Notices.Announces(isBroth ? "Your wolf isn't hurt. You keep the broth." : "Your wolf isn't hungry. You keep the meat."));
            return true;
        }
        client.Used(place, who.Belongings.UseOne(place), goods.Type);
        if (wolf == null)
        {
            if (PetsOf(who).OfType<TameWolf>().FirstOrDefault() is { } body)
                TakeAway(client, body);
            Mark(client, who, collar, Goods.PetRests);
            return true;
        }
        var effect = Notices.Of(BagAnswers.UseEffect, wolf);
        effect.WriteUInt32(goods.Item);
        village.Tell(wolf, effect);
        if (isBroth)
        {
            wolf.Health = Math.Min(wolf.Health + Healing, TameWolf.MostHealth);
            village.Tell(wolf, Notices.Health(wolf));
        }
        else
        {
            wolf.Fed = (ushort)Math.Min(wolf.Fed + Meal, TameWolf.Full);
            Tell(client, wolf, CosChange.Hgp, packet => packet.WriteUInt16(wolf.Fed));
        }
        return true;
    }

    void Fall(TameWolf wolf)
    {
        var client = village.ClientOf(wolf.Owner);
        if (wolf.Lies == null)
        {
            (wolf.Lies, wolf.Foe) = (ServerTime.UtcNow + bodyStays, null);
            wolf.Walk.Stop();
            village.Tell(wolf, Notices.Life(wolf, dead: true));
            if (client == null)
                return;
            Mark(client, wolf, Goods.PetHasFallen);
            // So short that the chat never cuts it.
            client.Send(Notices.Announces($"{(wolf.Name.Length > 0 ? wolf.Name : "Your wolf")} fell. The smith's Herb of Life wakes it."));
        }
        else if (client != null && wolf.Lies < ServerTime.UtcNow)
            TakeAway(client, wolf);
    }

    void TakeAway(ServerClient client, Companion pet)
    {
        village.Remove(pet);
        TellGone(client, pet);
        village.Look();
    }

    /// <summary>What called a pet shows where it is.</summary>
    static void Mark(ServerClient? client, Companion pet, byte state)
    {
        var place = ScrollOf((Pet)pet);
        if (pet.Owner.Belongings.Places.GetValueOrDefault(place).Item == ItemOf(pet))
            Mark(client, pet.Owner, place, state);
    }

    /// <summary>Where the thing that called a pet lies by now; there may be another one like it.</summary>
    static byte ScrollOf(Pet pet)
    {
        foreach (var (place, goods) in pet.Owner.Belongings.Places)
            if (goods.Item == ItemOf(pet) && goods.Pet == Goods.PetIsOut)
                return place;
        return pet.Scroll;
    }

    static uint ItemOf(Companion pet) => pet is Piglet ? Names.Objects.Acorns : Names.Objects.Collar;

    static void Mark(ServerClient? client, PracticeCharacter who, byte place, byte state)
    {
        who.Belongings.Put(place, who.Belongings.Places[place] with { Pet = state });
        client?.Send(AlchemyProtocol.ItemUpdateOpcode, place, ItemUpdate.FlagState, state);
    }
}
