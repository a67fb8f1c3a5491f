using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>What a player put on his quick places, by their numbers.</summary>
public sealed class QuickPlaces
{
    readonly SortedDictionary<byte, (byte Kind, uint Data)> places = [];

    internal IReadOnlyDictionary<byte, (byte Kind, uint Data)> All => places;

    public void Put(byte place, byte kind, uint data)
    {
        if (kind == HotkeyProtocol.KindEmpty)
            places.Remove(place);
        else
            places[place] = (kind, data);
    }

    /// <summary>Lays out what somebody has: each of his weapons with the skills that it is good for, and what he uses up.</summary>
    public void Fill(Belongings belongings, IReadOnlyList<uint> skills)
    {
        var (set, bottle) = (0, 0);
        var weapons = new TypeId?[WeaponSetLayout.SetCount];
        foreach (var (place, goods) in belongings.Places)
        {
            var things = goods.Item << 8 | place;
            if (WeaponSetRules.IsWeapon(goods.Type) && set < WeaponSetLayout.SetCount)
            {
                weapons[set] = goods.Type;
                if (place == WeaponSetRules.WeaponSlot && belongings.Places.TryGetValue(WeaponSetRules.SecondSlot, out var held))
                    Put((byte)WeaponSetLayout.SecondSlot(set), WeaponSetsProtocol.KindItem, held.Item << 8 | WeaponSetRules.SecondSlot);
                Put((byte)WeaponSetLayout.MainSlot(set++), WeaponSetsProtocol.KindItem, things);
            }
            else if (goods.Type.IsEtc && place >= InventoryProtocol.FirstBagSlot && bottle < WeaponSetLayout.PotionCount)
                Put((byte)WeaponSetLayout.PotionSlot(bottle++), WeaponSetsProtocol.KindItem, things);
        }
        for (set = 0; set < WeaponSetLayout.SetCount; set++)
            foreach (var (i, skill) in skills.Where(skill => SkillTables.Kinds[skill].Suits(weapons[set])).Index())
                Put((byte)WeaponSetLayout.SkillSlot(set, 0, i), HotkeyProtocol.KindSkill, skill);
    }

    /// <summary>
    /// As an older client leaves them: its belts know things by their places in the bag, and health and mana are drunk from
    /// there. Of two of a kind it is always the last. Beside the skills lie a weapon and what called a pet, behind them the attack.
    /// </summary>
    /// <returns>The settings of the automatic potion.</returns>
    public byte[] LayBelts(Belongings belongings)
    {
        const byte eachSecond = 0x8A;

        uint[] belt = [Names.Objects.Potion, Names.Objects.ManaPotion, Names.Objects.Sword, Names.Objects.Bow, Names.Objects.Collar, Names.Objects.Arrows];
        foreach (var (i, item) in belt.Index())
            if (Last(item) is { } place)
                Put((byte)(i + 1), HotkeyProtocol.KindInventory, (uint)place - InventoryProtocol.FirstBagSlot);
        Put((byte)(belt.Length + 1), HotkeyProtocol.KindEquipment, PracticeServers.SlotWeapon);
        foreach (var (i, item) in new[] { Names.Objects.Sword, Names.Objects.Collar, Names.Objects.Potion, Names.Objects.ManaPotion }.Index())
            if (Last(item) is { } place)
                Put((byte)WeaponSetLayout.PotionSlot(i), WeaponSetsProtocol.KindItem, item << WeaponSetsProtocol.RefItemShift | place);
        for (var set = 0; set < WeaponSetLayout.SetCount; set++)
            for (var page = 0; page < WeaponSetLayout.Pages; page++)
                Put((byte)WeaponSetLayout.SkillSlot(set, page, WeaponSetLayout.PageSkills - 1), HotkeyProtocol.KindAction, HotkeyProtocol.ActionData(HotkeyProtocol.GroupControl, ActionProtocol.AutoAttack));
        return [.. Drinks(percent: 80, key: 1), .. Drinks(percent: 60, key: 2), 0, 0, eachSecond];

        byte? Last(uint item) => belongings.Places.Where(each => each.Key >= InventoryProtocol.FirstBagSlot && each.Value.Item == item).Select(static each => (byte?)each.Key).LastOrDefault();

        static byte[] Drinks(byte percent, byte key) => BitConverter.GetBytes(AutoPotionSettings.WordOf(new(Enabled: true, percent, key)));
    }

    /// <summary>As the description of a character has them.</summary>
    public void Write(Packet description)
    {
        description.WriteUInt8Array([HotkeyProtocol.ListVersion, (byte)places.Count]);
        foreach (var (place, (kind, data)) in places)
        {
            description.WriteUInt8Array([place, kind]);
            description.WriteUInt32(data);
        }
    }

    public void Clear() => places.Clear();
}
