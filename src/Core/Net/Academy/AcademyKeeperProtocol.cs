namespace ZyrMobile.Net;

/// <summary>Founding academies and asking for their honour, with the NPC who keeps them.</summary>
public static partial class AcademyKeeperProtocol
{
    public const byte OptionEstablish = 45, OptionHonorRanking = 46;

    /// <summary>The lines that he offers.</summary>
    public static void Options(int level, bool inAcademy, List<byte> into, bool academyOff)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        if (academyOff)
            return;
        if (level >= AcademyProtocol.EstablishLevel && !inAcademy)
            into.Add(OptionEstablish);
        into.Add(OptionHonorRanking);
    }
}
