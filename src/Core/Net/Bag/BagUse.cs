namespace ZyrMobile.Net;

/// <summary>What using an item of the bag leads to: a request, a question first, or a window.</summary>
public enum BagUse : byte
{
    Nothing, Use, AskUse, AskAwaken, AskRecall, AskGate, NotAllowed, GlobalChat, ReverseReturn, Crest, PickTarget, SkinChange,
    SkillEdit, Expansion, Talisman, Fortress, AskCube, CrestDelete, FortressGuard, FortressTablet, FortressFlag, FortressOnTarget,
}
