using ZyrMobile.Net;

namespace ZyrMobile.Data;

// What the commands of a scene say. Places lie within a region, angles of people are degrees and those of cameras radians.

/// <param name="ClonePlayer">A double plays the player.</param>
/// <param name="Invisible">Who is not seen meanwhile, as bits.</param>
public sealed record QsStart(bool ClonePlayer = true, int Invisible = 0)
{
    public const int Player = 1, Users = 2;

    public bool HideUsers => (Invisible & Users) != 0;
}

/// <param name="KeepCamera">The player looks on from where the scene's camera was.</param>
public sealed record QsEnd(bool KeepCamera = true);

public sealed record QsCameraSetState(byte State);

public sealed record QsCameraCreate(bool WrapYaw = true);

public sealed record QsCameraTeleport(byte RegionX, byte RegionZ, float X, float Y, float Z, float Pitch, float Yaw, float Roll, float Distance)
{
    public ushort Region => QuestScript.RegionWord(RegionX, RegionZ);
    public LobbyCameraKey ToKey() => new(0, RegionX, RegionZ, X, Y, Z, Pitch, Yaw, Roll, Distance);
}

/// <param name="Amplitude">Hundredths of a unit.</param>
public sealed record QsCameraShake(int Mode, int Amplitude, int DurationMs, int IntervalMs);

/// <summary>Bars above and below the picture.</summary>
/// <param name="Mode">1 lets them come, 2 go.</param>
/// <param name="Pixels">Their height.</param>
public sealed record QsSubTitle(byte Mode, int DurationMs, int Pixels)
{
    public const byte Comes = 1, Goes = 2;

    public bool Start => Mode == Comes;
}

/// <summary>A picture on the screen.</summary>
/// <param name="HAnchor">This and the next three: 0 left or top, 1 the middle, 2 right or bottom.</param>
public sealed record QsTextureFade(string Name, byte HAnchor, byte VAnchor, byte HPivot, byte VPivot, int Width, int Height, int X, int Y,
    float InSeconds, float HoldSeconds, float OutSeconds, string Picture)
{
    public int InMs => QsRead.Ms(InSeconds);
    public int HoldMs => QsRead.Ms(HoldSeconds);
    public int OutMs => QsRead.Ms(OutSeconds);
}

/// <summary>A text on the screen.</summary>
/// <param name="HAnchor">This and the next three as for pictures.</param>
/// <param name="TextH">0 left, 1 the middle, 2 right; <paramref name="TextV"/> from the top.</param>
public sealed record QsStaticCreateEx(string Name, byte HAnchor, byte VAnchor, byte HPivot, byte VPivot, int Width, int Height, int X, int Y,
    byte TextH, byte TextV, byte R, byte G, byte B, byte Font, string Text)
{
    public uint Color => 0xFF000000 | (uint)(R << 16 | G << 8 | B);

    /// <summary>Key of a game text behind a star; null without one.</summary>
    public string? TextKey => Text.IndexOf('*') is >= 0 and var star ? Text[(star + 1)..] : null;
    public string TextPrefix => Text.Split('*', 2)[0];
}

/// <summary>Names an actor or a text.</summary>
public sealed record QsObjectRef(string Name);

/// <summary>A colour over the picture.</summary>
public sealed record QsLighting(float Seconds, byte A, byte R, byte G, byte B, byte Mode, float InSeconds = 0, float HoldSeconds = 0, float OutSeconds = 0)
{
    public int DurationMs => QsRead.Ms(Seconds);
    public int InMs => QsRead.Ms(InSeconds);
    public int HoldMs => QsRead.Ms(HoldSeconds);
    public int OutMs => QsRead.Ms(OutSeconds);
}

public sealed record QsSoundPlay(string Path);

public sealed record QsSetBgm(string Name, int Value);

/// <summary>How far one sees.</summary>
public sealed record QsViewSightRanger(int Value)
{
    /// <summary>Number of the option, from 0.</summary>
    public int Option => unchecked((short)(Value - 1));
}

public sealed record QsTeleport(string Name, byte RegionX, byte RegionZ, float X, float Y, float Z, float AngleDeg)
{
    public float Angle => AngleDeg * QsRead.Radian;
}

/// <param name="Code">Of the game's people.</param>
public sealed record QsObjectCreate(string Name, string Code, byte RegionX, byte RegionZ, float X, float Y, float Z, float AngleDeg, float Scale);

public sealed record QsObjectCreateIndex(string Name, int Index, byte RegionX, byte RegionZ, float X, float Y, float Z, float AngleDeg, float Scale)
{
    public string Code => QsRead.CharacterCodes[Index >= 0 && Index < QsRead.CharacterCodes.Count ? Index : 0];
}

public sealed record QsObjectEquipSetIndex(string Name, int Level, int ArmourKind, int WeaponType, bool Rare);

/// <param name="Speed">For the two options that set one.</param>
public sealed record QsObjectOptionSet(string Name, int Option, float Speed)
{
    public const int NoIdle = 1, NoDrawName = 2, WalkSpeed = 3, RunSpeed = 4, NoDraw = 5, Draw = 6, NoFrustum = 7, Frustum = 8;
}

public sealed record QsObjectMoveTo(string Name, byte RegionX, byte RegionZ, float X, float Y, float Z);

public sealed record QsObjectTurn(string Name, float AngleDeg, byte Flag)
{
    public float Angle => AngleDeg * QsRead.Radian;

    /// <summary>Whoever is doubled turns as well.</summary>
    public bool AlsoRealPlayer => Flag == 1;
}

public sealed record QsObjectMotionState(string Name, byte State);

/// <param name="AnimationType">−1 for a motion that nobody knows.</param>
public sealed record QsObjectAniToIndex(string Name, bool Blend, float Speed, string Animation, int AnimationType);

public sealed record QsObjectAniToName(string Name, bool Blend, float Speed, string Path);

/// <summary>An effect on an actor.</summary>
public sealed record QsDecoEftAdd(string Name, float X, float Y, float Z, bool Loop, float Scale, int TimeMs, string Path, string Bone);

/// <summary>An actor casts a skill at another.</summary>
public sealed record QsDecoSkillTarget(string Deco, string From, string To, string Skill, int DelayMs);
