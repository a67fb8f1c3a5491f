namespace ZyrMobile.Data;

/// <summary>Directions as the server writes them: 65535 is a full turn, and 0 lies a quarter turn past yaw 0.</summary>
public static class DirectionWord
{
    const int FullWord = 65535, FullDegrees = 360;
    const float QuarterTurn = 1.5707964f, FullTurn = 6.2831855f, Degree = 0.017453292f, Degrees = 57.29578f;

    /// <param name="yaw">Radians.</param>
    public static ushort Of(float yaw)
    {
        if (!float.IsFinite(yaw))
            return 0;
        double past = yaw - QuarterTurn;
        if (past < 0)
            past += Math.Ceiling(past / -FullTurn) * FullTurn;
        var word = (float)(past * Degrees) / (double)FullDegrees * FullWord;
        return word < int.MaxValue ? (ushort)(int)word : (ushort)0;
    }

    public static float ToYaw(ushort word)
    {
        var yaw = (float)((double)word / FullWord * FullDegrees * Degree) + QuarterTurn;
        return yaw >= FullTurn ? yaw - FullTurn : yaw;
    }
}
