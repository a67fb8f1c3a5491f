namespace ZyrMobile.Practice.Servers;

/// <summary>What the servers remember of an account while they run.</summary>
public sealed class PracticeAccount(string user)
{
    public string User => user;
    public List<PracticeCharacter> Characters { get; } = [];
    public string? Passcode { get; set; }
    public bool Unlocked { get; set; }
    public bool StallRuns { get; set; }
    public uint FailedPasswords { get; set; }
}
