namespace ZyrMobile.Net;

/// <summary>How far moving everything into the bag has come: a move is ready, the bag is full, or nothing is left.</summary>
public enum MoveAllStep { Move, Full, Done }
