namespace ZyrMobile.Stage;

/// <summary>When an effect's steps of one frame began and ended, on the stopwatch's clock; 0 for steps that it left out.</summary>
public record struct EffectMarks(long SimStart, long SimEnd, long BuildStart, long BuildEnd, long End, bool Drawn, int Vertices);
