using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;

namespace Quorvane.Zandrove.Kit;

/// <summary>See <see cref="Parts.AddDialogFrame"/>.</summary>
/// <param name="Root">Gets the <see cref="BaseDialog"/>.</param>
/// <param name="Panel">What is seen of it.</param>
/// <param name="Content">The free part of the panel.</param>
/// <param name="Thing">Null when no room was asked for.</param>
/// <param name="Close">For <see cref="BaseDialog.CloseButton"/>.</param>
public sealed record DialogFrame(SceneObject Root, SceneObject Panel, SceneObject Content, ThingView? Thing, CloseButton Close);
