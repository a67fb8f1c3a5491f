namespace ZyrMobile.Net;

/// <summary>The player's friends, his letters, and whose whispers the server keeps from him: what the server said last.</summary>
public sealed class CommunityState
{
    /// <summary>Most entries of a list: a letter's place travels as one byte.</summary>
    public const int MaxListEntries = 255;

    readonly List<Friend> friends = [];
    readonly List<Letter> letters = [];
    readonly List<string> blocked = [];

    /// <summary>Grows with each change.</summary>
    public int Changes { get; private set; }

    public IReadOnlyList<Friend> Friends => friends;

    /// <summary>In the server's order, which its answers count by.</summary>
    public IReadOnlyList<Letter> Letters => letters;

    /// <summary>The server has told all letters; new ones come one by one.</summary>
    public bool LettersLoaded { get; private set; }
    public IReadOnlyList<string> BlockedWhispers => blocked;

    public Friend? FindFriend(uint id) => friends.Find(friend => friend.Id == id);
    public bool IsFriend(string? name) => friends.Exists(friend => friend.Name == name);

    /// <summary>A letter's place as the server counts; −1 for one that is gone, and for all until the server has told them.</summary>
    public int PlaceOf(Letter letter) => LettersLoaded ? letters.IndexOf(letter) : -1;

    public void SetFriends(IReadOnlyList<Friend> all) => Replace(friends, all);
    public void SetBlocked(IEnumerable<string> names) => Replace(blocked, names.Where(static name => name.Length > 0));

    public void SetLetters(IReadOnlyList<Letter> all)
    {
        Letter[] now = [.. all.Select(Known)];
        Replace(letters, now);
        LettersLoaded = true;

        // Whoever has chosen a letter or reads it goes on with the same one.
        Letter Known(Letter letter)
        {
            if (letter.Id == 0 || letters.Find(known => known.Id == letter.Id && known.Time == letter.Time && known.Sender == letter.Sender) is not { } same)
                return letter;
            same.Read |= letter.Read;
            return same;
        }
    }

    /// <param name="friendState">The friend who came or went, for who tells the player.</param>
    public void Apply(in CommunityNotice notice, out Friend? friendState)
    {
        friendState = null;
        Changes++;
        switch (notice.Kind)
        {
            case CommunityNoticeKind.FriendAdded when FindFriend(notice.Friend!.Id) == null && friends.Count < MaxListEntries:
                friends.Add(notice.Friend);
                break;
            case CommunityNoticeKind.FriendDeleted:
                var gone = notice.FriendId;
                friends.RemoveAll(friend => friend.Id == gone);
                break;
            case CommunityNoticeKind.FriendState when FindFriend(notice.FriendId) is { } friend:
                friend.Offline = notice.State != 0;
                friendState = friend;
                break;
            case CommunityNoticeKind.Letter when letters.Count < MaxListEntries:
                letters.Add(notice.Letter!);
                break;
        }
    }

    /// <summary>The server told a letter's text; null for a letter that isn't there.</summary>
    public Letter? Opened(int index, string text)
    {
        if (index >= letters.Count)
            return null;
        (letters[index].Body, letters[index].Read) = (text, true);
        Changes++;
        return letters[index];
    }

    public void RemoveLetter(int index)
    {
        if (index >= letters.Count)
            return;
        letters.RemoveAt(index);
        Changes++;
    }

    public void Apply(in BlockResult result)
    {
        if (result.Result != 0)
            return;
        var name = result.Name;
        var isListed = blocked.Exists(listed => ChatBlockList.SameName(listed, name));
        if (result.Operation != CommunityProtocol.BlockAdd)
            blocked.RemoveAll(listed => ChatBlockList.SameName(listed, name));
        else if (!isListed && blocked.Count < MaxListEntries)
            blocked.Add(name);
        Changes++;
    }

    void Replace<T>(List<T> list, IEnumerable<T> all)
    {
        list.Clear();
        list.AddRange(all.Take(MaxListEntries));
        Changes++;
    }
}
