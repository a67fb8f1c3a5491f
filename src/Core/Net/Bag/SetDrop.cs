namespace ZyrMobile.Net;

/// <summary>What would happen to an item that is carried over a weapon set.</summary>
public enum SetDrop { None, Main, MainWithSecond, MainRefused, Second, SecondRefused }
