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

/// <summary>Which button of a message box the Enter key presses.</summary>
public static class MessageBoxKeys
{
    /// <summary>The question whether to come back to life: Enter declines it.</summary>
    public const int RebirthKind = 3;

    /// <summary>The question whether to drop an item: Enter never answers it.</summary>
    public const int DropBoxType = 9;

    public static MessageBoxEnter Enter(MessageBoxShape shape, bool okShown, bool thirdShown, int kind, int boxType)
    {
        var ok = okShown ? MessageBoxEnter.Ok : MessageBoxEnter.Swallow;
        return shape switch
        {
            MessageBoxShape.Inif when kind == RebirthKind => MessageBoxEnter.Cancel,
            MessageBoxShape.Inif when !okShown && thirdShown => MessageBoxEnter.Third,
            MessageBoxShape.Store or MessageBoxShape.StoreMoney or MessageBoxShape.StoreConfirm
                when boxType == DropBoxType => MessageBoxEnter.Swallow,
            MessageBoxShape.None or MessageBoxShape.InsertCouponNumber or MessageBoxShape.MentorMatchRegister
                or > MessageBoxShape.TaxLevy => MessageBoxEnter.PassOn,
            _ => ok,
        };
    }
}
