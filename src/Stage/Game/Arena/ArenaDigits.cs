using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A number of pictures, one a digit.</summary>
/// <param name="prefix">Common path of the pictures.</param>
/// <param name="width">Of a digit, in desktop pixels, as its height.</param>
/// <param name="leftAligned">It grows to the right, not to the left.</param>
sealed class ArenaDigits(UiRect? host, string prefix, float width, float height, bool leftAligned, float scale)
{
    readonly List<Picture> pictures = [];
    uint? shown;

    public void Set(uint value)
    {
        if (host == null || shown == value)
            return;
        shown = value;
        var digits = value.ToString(CultureInfo.InvariantCulture);
        for (var i = 0; i < digits.Length; i++)
        {
            if (i == pictures.Count)
                pictures.Add(PcLayoutBuilder.Place(host, "Digit", leftAligned ? width * i : -width * (i + 1), 0, width, height, scale)
                    .Owner.Add<Picture>(static picture => picture.TakesTouches = false));
            PageKit.Show(pictures[i], $"{prefix}{(leftAligned ? digits[i] : digits[^(i + 1)])}.ddj");
        }
        for (var i = 0; i < pictures.Count; i++)
            pictures[i].Owner.ActiveSelf = i < digits.Length;
    }
}
