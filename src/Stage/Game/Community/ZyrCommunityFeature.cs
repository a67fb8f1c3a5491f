namespace ZyrMobile.Stage.Game;

/// <summary>Friends, letters, block lists and the academy.</summary>
public sealed class ZyrCommunityFeature : WorldFeature
{
    public void AddFriend(string name) { }
    public bool IsFriend(string name) => false;

    // Whose lines are not shown.
    public void BlockChat(string name) { }
    public void UnblockChat(string name) { }

    /// <summary>Closes the uppermost window of these; false when none was open.</summary>
    public bool EscClose() => false;

    /// <summary>The same for those that look for an academy.</summary>
    public bool EscCloseMatching() => false;
}
