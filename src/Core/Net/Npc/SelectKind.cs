namespace ZyrMobile.Net;

/// <summary>What was selected, which decides what the server's answer tells.</summary>
public enum SelectKind { Character, Gate, Npc, Player, Other }

/// <summary>How an answer to a selection opens a talk.</summary>
public enum NpcAnswerBranch { None, Npc, Gate, MonsterOrCos }
