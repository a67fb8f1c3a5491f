using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>The size of a question in markup and of the box around it, in desktop pixels.</summary>
public sealed record SmlBoxPlan(int ContentWidth, int ContentHeight, int PmlWidth, int PmlHeight, int BlankRows, MessageBoxPlan Box);
