/*
 * Checks that CodeOf returns what stands before the first separator, in small letters:
 * "ru:en_GB:en" gives "ru", and "C.UTF-8" gives "c".
 */
using Xunit;

namespace Quorvane.Engine.Tests;

public sealed class SystemLanguageTests
{
    [Theory]
    [InlineData("ru_RU.UTF-8", "ru")]
    [InlineData("ru-RU", "ru")]
    [InlineData("en", "en")]
    [InlineData("ru:en_GB:en", "ru")]
    [InlineData("de_DE@euro", "de")]
    [InlineData("C.UTF-8", "c")]   // no language at all
    [InlineData("", "")]
    public void Every_way_to_write_a_language_names_it(string locale, string code) => Assert.Equal(code, SystemLanguage.CodeOf(locale));
}
