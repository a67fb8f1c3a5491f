namespace ZyrMobile.Net;

/// <summary>Whether somebody walks to a point, or on in a direction until told otherwise.</summary>
public enum WalkKind { None, Point, Direction }
