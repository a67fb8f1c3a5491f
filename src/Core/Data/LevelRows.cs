namespace ZyrMobile.Data;

/// <summary>What a level costs: skill points for a mastery, experience for a job.</summary>
public sealed partial class LevelRows;
