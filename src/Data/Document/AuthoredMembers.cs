namespace Quenvar.Lirra.Data;

/// <summary>A text that players read. The document carries its key; the texts themselves travel by language.</summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class TextAttribute : Attribute;

/// <summary>Names a picture or a model. A row that leaves it out gets the name of its other picture, or its id.</summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class PictureAttribute : Attribute;

/// <summary>When an event begins. The schedule of its row sets it.</summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class EventStartAttribute : Attribute;

/// <summary>When an event ends. The schedule of its row sets it.</summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class EventEndAttribute : Attribute;

/// <summary>True in a row that leaves it out.</summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class TrueByDefaultAttribute : Attribute;

/// <summary>Lists members without a property, which a <see cref="TextRecord"/> keeps as text.</summary>
[AttributeUsage(AttributeTargets.Field)]
sealed class KeptAsTextAttribute : Attribute;

/// <summary>Names a row, or several, of one of these tables.</summary>
/// <param name="tables">Their names, with spaces between them.</param>
/// <param name="none">Stands for no row.</param>
[AttributeUsage(AttributeTargets.Property)]
sealed class RowOfAttribute(string tables, string none = "0") : Attribute
{
    public const string Equipment = "equipment_weapon equipment_armor";
    public const string Skins = "equipment_skin_weapon equipment_skin_armor";

    public string[] Tables => tables.Split(' ');
    public string None => none;
}

/// <summary>The kind of a reward whose id is in another member.</summary>
/// <param name="drawnBy">The member from which the server draws a reward without an id.</param>
[AttributeUsage(AttributeTargets.Property)]
sealed class RewardKindAttribute(string id, string drawnBy = "") : Attribute
{
    public string ID => id;
    public string DrawnBy => drawnBy;
}

/// <summary>A JSON text for one of several records, of which each reads its part.</summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class PayloadAttribute(params Type[] records) : Attribute
{
    public Type[] Records => records;
}

/// <summary>How a picture or model of the game data comes into being.</summary>
public enum AssetKind
{
    /// <summary>The style paints it.</summary>
    Painted,

    /// <summary>It shows what the record describes: a card, a fighter, a place.</summary>
    Rendered,
    Model,
}

/// <summary>The path of a picture or a model that must exist.</summary>
[AttributeUsage(AttributeTargets.Method)]
sealed class AssetAttribute(AssetKind kind = AssetKind.Painted) : Attribute
{
    public AssetKind Kind => kind;
}

/// <summary>The highest value ever reached, not a sum.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class HighestAttribute : Attribute;
