/*
 * Selects the number pad's steps and labels; NumPadInput treats other values as Quantity.
 */
namespace ZyrMobile.Formats;

public enum NumPadKind
{
    Quantity = 0,
    Gold = 1,
}
