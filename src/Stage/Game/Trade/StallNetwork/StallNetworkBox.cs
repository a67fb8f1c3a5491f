using System.Globalization;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>Asks before something is bought from a far stall.</summary>
sealed class StallNetworkBox(WindowContext context) : GameWindow(context)
{
    const string File = "nifstallnetworkmsgbox.2dt";
    const int Confirm = 4, Cancel = 7, Name = 20, Count = 21, Price = 22, Icon = 26, OtherIcon = 27;

    StallNetworkRecord? record;
    string name = "";
    Action? answer;

    protected override bool Asks => true;

    public void Ask(StallNetworkRecord record, string name, Action answer)
    {
        (this.record, this.name, this.answer) = (record, name, answer);
        Open();
    }

    protected override PcWindow Build() => CommunityUi.Build(Context, File, null, "");

    protected override void Built(PcWindow window)
    {
        window.ButtonById(Confirm)?.Clicked += Buy;
        window.ButtonById(Cancel)?.Clicked += Close;
    }

    protected override void Redraw(PcWindow window)
    {
        if (record == null)
            return;
        CommunityUi.SetPicture(window.ById.GetValueOrDefault(Icon) ?? window.ById.GetValueOrDefault(OtherIcon), IconFile.Of(record.Item?.Ref?.IconPath));
        Write(Name, name);
        Write(Count, record.Count.ToString(CultureInfo.InvariantCulture));
        Write(Price, record.Price.ToString(CultureInfo.InvariantCulture));

        void Write(int id, string text) => CommunityUi.Write(window[$"#{id}"], text);
    }

    void Buy()
    {
        var confirmed = answer;
        Close();
        Handlers.Run(confirmed, "to buy from a far stall");
    }

    protected override void Closed() => (record, answer) = (null, null);
}
