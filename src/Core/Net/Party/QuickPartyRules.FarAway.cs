namespace ZyrMobile.Net;

// Members who are too far away for what the party shares, and the pictures over their faces.
public static partial class QuickPartyRules
{
    /// <summary>So far away that a member gets nothing of what is shared.</summary>
    public const int MaxFarLevel = 5;

    const int NearestHundred = 6;

    /// <summary>0 for near, 1 from 600 units on, and one more for each hundred.</summary>
    public static int FarLevel(float distanceSquared, bool expShared)
    {
        if (!expShared || float.IsNaN(distanceSquared))
            return 0;
        for (var level = MaxFarLevel; level > 0; level--)
        {
            var from = (NearestHundred + level - 1) * 100f;
            if (distanceSquared >= from * from)
                return level;
        }
        return 0;
    }

    public static string? FarPicture(int level) =>
        level is > 0 and <= MaxFarLevel ? $@"interface\quickparty\qpt_face_faraway_{(NearestHundred + level - 1) * 10}.ddj" : null;
}
