using ZyrMobile.Effects;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Whoever wears cloth tells how it moves and how much it matters.</summary>
public interface IClothOwner
{
    ClothOwnerKind Kind { get; }
    int Rarity { get; }
    CharacterEffectInfo? EffectInfo { get; }
    bool IsMoving { get; }
    /// <summary>Units a second.</summary>
    float MoveSpeed { get; }
}
