namespace ZyrMobile.Data;

/// <summary>What a key can be bound to, in the order of the options' file.</summary>
public enum KeyAction
{
    Character, Bag, Skills, Actions, Party, Quests, Community, WorldMap,
    Rage, Help, ShowDrops, RightButton, SitOrStand, PickUp, PetWindow, RidePet,
    DismissPet, PetFollows, PetAttacks, PetMode, Reply, AutoPotion, NextPet, PartyMatching,
    Alchemy, EnemyPlayer, RecentTarget, AssistTarget, FaceTarget, HideObjects, Academy, HideFriends,
    HideEnemies,
}
