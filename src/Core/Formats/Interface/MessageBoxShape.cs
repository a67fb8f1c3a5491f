namespace ZyrMobile.Formats;

/// <summary>The kinds of message box, each a section of the message box layouts.</summary>
public enum MessageBoxShape : byte
{
    None = 0,
    Inif = 1,
    Store = 2,
    StoreMoney = 3,
    InsertMsg = 4,
    DivideCount = 5,
    StoreConfirm = 6,
    InsertCouponNumber = 7,
    MentorMatchRegister = 8,
    Simple = 9,
    TaxModify = 10,
    TaxLevy = 11,
    MakeItem = 12,
    MakeItemCancel = 13,
}
