namespace ZyrMobile.Net;

/// <summary>What decides between several texts of one message code.</summary>
[Flags]
public enum MessageState { None, ItemMallOpen = 1, European = 2, ShardPkProhibited = 4, FortressWar = 8 }
