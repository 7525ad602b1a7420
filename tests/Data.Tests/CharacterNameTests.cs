/*
 * Tries names at the edges of the rule for character names, in several scripts.
 */
using Quenvar.Lirra.Data;

namespace Quenvar.Tests;

public class CharacterNameTests
{
    /// <summary>
    /// "Fifteen letters" is exactly 15 long with its space. Combining marks are allowed inside a
    /// word, as the Hindi name needs them, but not at the start or four in a row.
    /// </summary>
    [Theory]
    [InlineData("Aldric Vane 2", true)]
    [InlineData("Åsa", true)]
    [InlineData("山田太郎", true)]
    [InlineData("अर्जुन सिंह", true)]
    [InlineData("Fifteen letters", true)]
    [InlineData("Sixteen letters1", false)]
    [InlineData("Al", false)]
    [InlineData(" Edda", false)]
    [InlineData("Edda ", false)]
    [InlineData("Edda  Pike", false)]
    [InlineData("<b>Edda", false)]
    [InlineData("Edda\n", false)]
    [InlineData("\u0301Edda", false)]
    [InlineData("Edda\u0301\u0301\u0301\u0301", false)]
    [InlineData("Shithead", false)]
    [InlineData(null, false)]
    public void A_name_has_3_to_15_letters_or_digits_with_single_spaces_and_no_bad_word(string? name, bool isValid) =>
        Assert.Equal(isValid, CharacterNameConfig.IsValid(name));
}
