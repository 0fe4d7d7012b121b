namespace Quorvane.Zandrove.Controls;

/// <summary>A free part of the screen that fires while it is touched. Another zone may turn the view with the same finger.</summary>
public sealed class ShootArea : InteractableZone;
