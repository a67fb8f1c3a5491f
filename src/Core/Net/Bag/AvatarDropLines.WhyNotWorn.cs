using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Says why an avatar item can't be put on.</summary>
public static class AvatarDropLines
{
    public const int DressT4 = 2, AttachmentT4 = 3;

    /// <summary>The kind of system message that tells it.</summary>
    public const byte LineType = SystemLineKind.Game;

    public const string SlotTakenKey = "UIIT_MSG_STRGERR_EQUIPITEM", DressFirstKey = "UIIT_STT_AVATAR_MAIL_ONLY_WEAR";

    const int AvatarT3 = 13;

    /// <param name="slotHasItem">Whether an avatar item of a kind is worn.</param>
    public static string? Refusal(TypeId type, Func<int, bool>? slotHasItem)
    {
        if (type is not { IsEquipment: true, T3: AvatarT3 } || slotHasItem == null)
            return null;
        if (slotHasItem(type.T4))
            return SlotTakenKey;
        return type.T4 == AttachmentT4 && !slotHasItem(DressT4) ? DressFirstKey : null;
    }
}
