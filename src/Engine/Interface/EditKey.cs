namespace ZyrMobile.Engine.Interface;

/// <summary>The keys that mean something inside a text.</summary>
public enum EditKey { Left, Right, Up, Down, Home, End, Backspace, Delete, SelectAll, Copy, Cut, Paste, Enter, Escape }
