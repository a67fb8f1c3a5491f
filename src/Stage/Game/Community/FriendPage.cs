using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Community;

/// <summary>Who the player's friends are, and which of them play.</summary>
sealed class FriendPage
{
    const string Contact = @"interface\guild\gil_contact_";
    const int NameLabel = 341, ContactDot = 52, Race = 51;

    readonly ZyrCommunityFeature feature;
    readonly SlotList<Friend> list;
    readonly PcText? count;
    uint selected;

    public FriendPage(PcWindow window, ZyrCommunityFeature feature, Action changed)
    {
        this.feature = feature;
        count = CommunityUi.Label(window.Find("#18"), Alignment.MiddleLeft);
        CommunityUi.Label(window.Find("#17"), Alignment.MiddleRight);
        list = new(window.Find("#646"), "CNIFFriendSlot", window.Scroll("#338"), window.Scale, friend =>
        {
            selected = friend.Id;
            changed();
        }, changed);
        window.Use("#39", () => WithSelected(friend => feature.Whisper(friend.Name)));
        window.Use("#40", feature.AskAddFriend);
        window.Use("#41", () => WithSelected(feature.AskDeleteFriend));

        void WithSelected(Action<Friend> act)
        {
            if (Selected is { } friend)
                act(friend);
        }
    }

    Friend? Selected => feature.Community.FindFriend(selected);

    public void Draw()
    {
        var friends = feature.Community.Friends;
        list.Draw(friends, Selected, (row, friend) =>
        {
            row.Label(NameLabel)?.Text = friend.Name;
            CommunityUi.SetPicture(row.Part(ContactDot), Contact + (friend.Offline ? "off.ddj" : "on.ddj"));
            CommunityUi.SetPicture(row.Part(Race), feature.RaceIcon(friend.RefObjId));
        });
        count?.Text = $": {friends.Count} / {CommunityProtocol.MaxEntries}";
    }
}
