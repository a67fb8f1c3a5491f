namespace ZyrMobile.Net;

// What the player reads when an item isn't taken.
public static partial class ReinforceRules
{
    /// <summary>The game's text for a refusal; null for none.</summary>
    public static string? MessageKey(int code) => code switch
    {
        VoidRondoFirst => "UIIT_MSG_ENCHANT_LOAD_RONDO1_FIRST_2",
        NotMaterial => "UIIT_MSG_ENCHANT_NOT_LOAD_MATERIAL",
        DestroyerRondoFirst => "UIIT_MSG_ENCHANT_LOAD_RONDO2_FIRST_2",
        NotEquipment => "UIIT_MSG_ENCHANT_NOT_LOAD_EQUIP",
        TabletFirst => "UIIT_MSG_ENCHANT_LOAD_TABLET_FIRST",
        NotElement => "UIIT_MSG_ENCHANT_LOAD_ELEMENT_FIRST",
        EquipmentFirst => "UIIT_MSG_ENCHANT_LOAD_EQUIP_FIRST",
        NotIngredient => "UIIT_MSG_REINFORCE_NOT_LOAD_INGREDIENT",
        KindMismatch => "UIIT_MSG_REINFORCERR_RECIPE_MISMATCH",
        NotPowder => "UIIT_MSG_ENCHANT_NOT_LOAD_INGREDIENT2",
        DegreeMismatch => "UIIT_MSG_ENCHANT_EQUIPCLASS_MISMATCH",
        StoneMismatch => "UIIT_STRGERR_CANNOT_BE_USED_TO_TARGET",
        SpiritRefuses => "UIIT_STT_NASRUN_EVENTNASRUN_NOT_UPGRADE",
        EmptyCube => "UIIT_MSG_REINFORCERR_RECIPE_NOT_LOADED",
        ClassTooLow => "UIIT_MSG_REINFORCERR_RECIPE_LEVEL_MISMATCH",
        AlreadyAdvanced => "UIIT_MSG_REINFORCERR_ALREADY_DONE",
        _ => null,
    };
}
