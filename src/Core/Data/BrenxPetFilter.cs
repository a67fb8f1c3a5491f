namespace ZyrMobile.Data;

/// <summary>What a pet that picks up items may take.</summary>
public sealed class BrenxPetFilter;
