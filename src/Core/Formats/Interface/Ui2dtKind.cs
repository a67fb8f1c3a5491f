/*
 * Names the values of Ui2dtControl.Kind, which casts KindCode unchecked, so a control can carry a
 * number not listed here.
 */
namespace ZyrMobile.Formats;

public enum Ui2dtKind
{
    Window = 0,
    Frame = 1,
    Tile = 2,
    BlackSquare = 3,
    Button = 4,
    Static = 5,
    Edit = 6,
    TextBox = 7,
    Slot = 8,
    Lattice = 9,
    Gauge = 10,
    CheckBox = 11,
    Combo = 12,
    Scroll = 13,
    PageManager = 14,
    BarStatic = 15,
    Tab = 16,
    GradientGauge = 17,
    Custom = 18,
    Slider = 19,
    SpinButton = 20,
}
