/*
 * Shows the name, picture and story that its caller hands over, the story in an edit box that
 * Built has made read-only; Show can be called again for another thing and replaces what stood
 * there.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Tells the story of a thing in the collection book.</summary>
sealed class CollectionStoryWindow(WindowContext context) : GameWindow(context)
{
    public const string File = "nifcollectionitemstory.2dt";

    public void Show(string name, string picture, string story)
    {
        Open();
        // Without an open window there are no controls to fill.
        if (!IsOpen)
            return;
        Window!.SetText("#27", name);
        CommunityUi.SetPicture(Window["#28"], picture);
        ReadOnlyEdit.Set(Window.Edit("#14"), story);
    }

    protected override WindowFit? Centred => null;

    protected override PcWindow Build() => CommunityUi.Build(Context, File, null, "Collection book for scenario");

    protected override void Built(PcWindow window)
    {
        window.Name = window.Root.Owner.Name = "Collection story";
        window.Use("#6", CloseByPlayer);
        ReadOnlyEdit.Setup(window.Edit("#14"));
    }
}
