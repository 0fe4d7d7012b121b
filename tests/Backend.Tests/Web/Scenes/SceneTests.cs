/*
 * Plays each named scene through Scene.Check, which reads the text file of that name; a new scene
 * needs both file and line here.
 */
using Xunit;

namespace Quorvane.Backend.Tests.Web.Scenes;

/// <summary>See <see cref="Scene"/>.</summary>
public sealed class SceneTests
{
    [Theory]
    [InlineData("Friends")]
    [InlineData("Messages")]
    [InlineData("A private lobby")]
    [InlineData("A lobby for all")]
    [InlineData("Own things")]
    [InlineData("Market")]
    [InlineData("A match")]
    public Task Everybody_is_told_what_concerns_them(string scene) => Scene.Check(scene);
}
