namespace ZyrMobile.Formats;

/// <summary>What the Enter key does in a box.</summary>
public enum MessageBoxEnter : byte
{
    /// <summary>Nothing here; someone else may use the key.</summary>
    PassOn = 0,
    /// <summary>The key is used up and presses nothing.</summary>
    Swallow = 1,
    Ok = 2,
    Cancel = 3,
    /// <summary>The confirm button of a box that shows neither yes nor no.</summary>
    Third = 4,
}
