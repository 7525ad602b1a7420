namespace Quenvar.Lirra.Battle;

public enum BattleMovementType : byte { None, Forward, Backward }

/// <summary>The input of one fighter in one step: a card or a direction.</summary>
public record struct InputData
{
    /// <summary>The battle id of the card to play; empty for none.</summary>
    public string? CardInput { get; private set; }
    public bool IsExtraDeck { get; private set; }
    public BattleMovementType MoveInput { get; private set; }

    /// <summary>A card wins over a direction.</summary>
    public readonly NetInputType Type => !string.IsNullOrEmpty(CardInput) ? NetInputType.CardInput
        : MoveInput != BattleMovementType.None ? NetInputType.MoveInput : NetInputType.None;
    public readonly bool HasInput() => Type != NetInputType.None;

    public void SetCardInput(string cardID, bool isExtraDeck)
    {
        CardInput = cardID;
        IsExtraDeck = isExtraDeck;
    }

    public void SetMoveInput(BattleMovementType direction) => MoveInput = direction;

    /// <summary>A card is played once; a direction holds until the player changes it.</summary>
    public void Consume()
    {
        CardInput = "";
        IsExtraDeck = false;
    }

    public void Reset()
    {
        Consume();
        MoveInput = BattleMovementType.None;
    }

    /// <summary>The byte that travels to the other side and into replays.</summary>
    public readonly byte ConvertToNetworkInput(DeckBase deck) => Type switch
    {
        NetInputType.CardInput when IsExtraDeck => NetInput.Encode(NetInputType.ExtraCardInput, deck.GetExtraCardOrderID(CardInput!)),
        NetInputType.CardInput => NetInput.Encode(NetInputType.CardInput, deck.GetCardOrderID(CardInput!)),
        NetInputType.MoveInput => NetInput.Encode(NetInputType.MoveInput, (int)MoveInput),
        _ => 0,
    };

    /// <summary>Reads a byte from outside. An invalid one counts as no input, on both machines alike.</summary>
    public static InputData ConvertFromNetwork(byte data, DeckBase deck)
    {
        var input = new InputData();
        var payload = data >> 4;
        var type = (NetInputType)(data & 0x0F);
        if (type == NetInputType.MoveInput && payload is (int)BattleMovementType.Forward or (int)BattleMovementType.Backward)
            input.SetMoveInput((BattleMovementType)payload);
        else if (type is NetInputType.CardInput or NetInputType.ExtraCardInput)
            input.SetCardInput(deck.FindCard(payload, type == NetInputType.ExtraCardInput)?.BattleID ?? "",
                type == NetInputType.ExtraCardInput);
        if (input.CardInput == "")
            input.Reset();
        return input;
    }
}

/// <summary>The kinds of input on the wire, in the low four bits; the high four name the card or the direction.</summary>
public enum NetInputType : byte { None, CardInput, MoveInput, StartRound, SyncWindow, RoundEndTag, ExtraCardInput }

public static class NetInput
{
    /// <summary>Closes the recorded inputs of a round.</summary>
    public const byte RoundEndTag = (byte)NetInputType.RoundEndTag;

    public static byte Encode(NetInputType type, int payload) => (byte)((int)type | (payload << 4));
}
