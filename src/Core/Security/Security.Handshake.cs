/*
 * Runs the handshake in which client and server settle their options, cipher key and frame checks.
 * The server begins with GenerateSecurity; after that Handshake passes each incoming packet to the
 * step that fits this end and its opcode, and answers are put into handshakePackets. The steps
 * share the fields below and also the cipher's current key: ClientProof sets it, ServerProof
 * relies on it, and SetSessionKey replaces it at the end. Their order therefore matters as much as
 * their arithmetic. A packet that comes out of turn or carries a wrong proof ends in an
 * InvalidDataException.
 */
using System.Buffers.Binary;
using System.Security.Cryptography;
using ZyrMobile.Net;

namespace KestravaSecurityApi;

// How both ends agree on options and keys:
//   server  0x5000  options, first key, seeds, handshake key, generator G, modulus P, A = G^x mod P
//   client  0x5000  B = G^x mod P and a proof that it knows K, which follows from A as well as from B
//   server  0x5000  its own proof
//   client  0x9000  accepted; then 0x2001 with its name
// Without a key exchange the client accepts at once.
public sealed partial class Security
{
    bool isServer;
    SecurityFlags options;
    /// <summary>
    /// On the client, started means that the setup was answered; on the server, that a client's
    /// proof has come in.
    /// </summary>
    bool started, accepted;
    string identityName = ClientIdentification.ClientName;
    byte identityFlag;
    /// <summary>
    /// Stays null unless the options include SecurityBytes.
    /// </summary>
    FrameChecks? checks;

    ulong handshakeKey;
    /// <summary>
    /// Secret is this end's own exponent and is not sent. Both ends arrive at the same shared
    /// value, from which the keys are made.
    /// </summary>
    uint secret, modulus, serverValue, clientValue, shared;

    /// <summary>The name and flag with which a client introduces itself.</summary>
    public void ChangeIdentity(string name, byte flag)
    {
        // Takes effect only if called before Accept, which builds the identity packet from these
        // fields.
        lock (gate)
            (identityName, identityFlag) = (name, flag);
    }

    /// <summary>Makes this the server's end and queues its first handshake packet.</summary>
    public void GenerateSecurity(bool blowfish, bool securityBytes, bool handshake)
    {
        lock (gate)
        {
            isServer = true;
            options = (blowfish ? SecurityFlags.Blowfish : 0) | (securityBytes ? SecurityFlags.SecurityBytes : 0) |
                (handshake ? SecurityFlags.Handshake : 0);
            if (options == 0)
                options = SecurityFlags.None;

            // The order of the fields must match the order in which TakeServerSetup reads them; a
            // field whose option is off is left out altogether.
            var setup = new Packet(SetupOpcode);
            setup.WriteUInt8((byte)options);
            if (blowfish)
            {
                var key = RandomKey();
                SetKey(key);
                setup.WriteUInt64(key);
            }
            if (securityBytes)
            {
                uint countSeed = RandomByte(), checkSeed = RandomByte();
                checks = new(countSeed, checkSeed);
                setup.WriteUInt32(countSeed);
                setup.WriteUInt32(checkSeed);
            }
            if (handshake)
            {
                handshakeKey = RandomKey();
                var generator = RandomValue();
                (secret, modulus) = (RandomValue(), RandomValue());
                // Power reads the modulus field, so the modulus has to be set before this call.
                serverValue = Power(generator, secret);
                setup.WriteUInt64(handshakeKey);
                setup.WriteUInt32(generator);
                setup.WriteUInt32(modulus);
                setup.WriteUInt32(serverValue);
            }
            handshakePackets.Enqueue(setup);
        }
    }

    void Handshake(Packet packet)
    {
        if (packet.Encrypted)
            throw new InvalidDataException("[SecurityAPI::Handshake] Received an illogical (encrypted) handshake packet.");
        // On the server any opcode but the acceptance is taken for the client's proof.
        if (isServer && packet.Opcode == AcceptOpcode)
            TakeAcceptance();
        else if (isServer)
            TakeClientProof(packet);
        else if (packet.Opcode == SetupOpcode)
            TakeServerSetup(packet);
        else
            throw Illogical("programmer error");
    }

    void TakeServerSetup(Packet packet)
    {
        // The first byte has two uses: the options in the first packet, or the mark that this is
        // the server's proof.
        var step = (SecurityFlags)packet.ReadUInt8();
        var isProof = step.HasFlag(SecurityFlags.HandshakeResponse);
        // Once accepted, nothing more is taken; once started, only the proof is.
        if (accepted || started && !isProof)
            throw Illogical("duplicate 0x5000");
        if (isProof)
        {
            if (!started)
                throw Illogical("out of order 0x5000");
            // ServerProof enciphers with the key that ClientProof left in the cipher when the
            // answer was made, so the session key may be set only after this comparison.
            if (packet.ReadUInt64() != ServerProof())
                throw new InvalidDataException("[SecurityAPI::Handshake] Server signature error.");
            SetSessionKey();
            Accept();
            return;
        }

        options = step;
        if (step.HasFlag(SecurityFlags.Blowfish))
            SetKey(packet.ReadUInt64());
        // Arguments are evaluated from left to right, so the count seed is read first, as it was
        // written.
        if (step.HasFlag(SecurityFlags.SecurityBytes))
            checks = new(packet.ReadUInt32(), packet.ReadUInt32());
        if (!step.HasFlag(SecurityFlags.Handshake))
        {
            Accept();
            return;
        }

        handshakeKey = packet.ReadUInt64();
        var generator = packet.ReadUInt32();
        modulus = packet.ReadUInt32();
        serverValue = packet.ReadUInt32();
        // A modulus of 0 would also make Power divide by zero.
        if (modulus < 2)
            throw Illogical($"modulus {modulus}"); // every key would be the same
        secret = RandomValue();
        clientValue = Power(generator, secret);
        // Equals the server's Power(clientValue, secret). With G = 5, P = 23 and the secrets 6
        // (server) and 15 (client), the server sends 8 and the client 19; 8^15 and 19^6 both leave
        // 2.
        shared = Power(serverValue, secret);
        started = true;

        var answer = new Packet(SetupOpcode);
        answer.WriteUInt32(clientValue);
        // Needs clientValue, serverValue and shared, so it comes after all three are set.
        answer.WriteUInt64(ClientProof());
        handshakePackets.Enqueue(answer);
    }

    void Accept()
    {
        started = accepted = true;
        // The acceptance goes out in the clear and ahead of the identity, which is marked for
        // enciphering.
        handshakePackets.Enqueue(new(AcceptOpcode));
        var identity = new Packet(ZyrConnection.OpcodeIdentity, encrypted: true);
        identity.WriteAscii(identityName);
        identity.WriteUInt8(identityFlag);
        handshakePackets.Enqueue(identity);
    }

    void TakeClientProof(Packet packet)
    {
        if (!options.HasFlag(SecurityFlags.Handshake))
            throw Illogical("0x5000 with no handshake");
        if (started)
            throw Illogical("duplicate 0x5000");
        // Set before the proof is checked, so that after a wrong one a second try is refused as a
        // duplicate.
        started = true;
        clientValue = packet.ReadUInt32();
        shared = Power(clientValue, secret);
        if (packet.ReadUInt64() != ClientProof())
            throw new InvalidDataException("[SecurityAPI::Handshake] Client signature error.");

        var answer = new Packet(SetupOpcode);
        answer.WriteUInt8((byte)SecurityFlags.HandshakeResponse);
        // Must be made before SetSessionKey below, as it still needs the key that ClientProof has
        // just set.
        answer.WriteUInt64(ServerProof());
        handshakePackets.Enqueue(answer);
        SetSessionKey();
    }

    void TakeAcceptance()
    {
        if (accepted)
            throw Illogical("duplicate 0x9000");
        // Without a key exchange no proof is due, and the acceptance may come first.
        if (options.HasFlag(SecurityFlags.Handshake) && !started)
            throw Illogical("out of order 0x9000");
        accepted = true;
    }

    // Both ends compute both proofs; the server's is made with the key that the client's has set.
    ulong ClientProof()
    {
        // This key stays in the cipher after the return, and ServerProof counts on it.
        SetKey(Transform(Join(clientValue, serverValue), shared & WireSettings.ExchangeKeyMask));
        return Encipher(Transform(Join(serverValue, clientValue), clientValue & WireSettings.ClientProofMask));
    }

    ulong ServerProof() => Encipher(Transform(Join(clientValue, serverValue), serverValue & WireSettings.ServerProofMask));

    void SetSessionKey() => SetKey(Transform(handshakeKey, WireSettings.SessionKeyByte));

    void SetKey(ulong key)
    {
        Span<byte> bytes = stackalloc byte[sizeof(ulong)];
        BinaryPrimitives.WriteUInt64LittleEndian(bytes, key);
        cipher.Initialize(bytes);
    }

    ulong Encipher(ulong block)
    {
        Span<byte> bytes = stackalloc byte[sizeof(ulong)];
        BinaryPrimitives.WriteUInt64LittleEndian(bytes, block);
        cipher.Encipher(bytes);
        return BinaryPrimitives.ReadUInt64LittleEndian(bytes);
    }

    // Mixes the shared value into each byte.
    ulong Transform(ulong value, uint keyByte)
    {
        ulong result = 0;
        for (var i = 0; i < sizeof(ulong); i++)
        {
            var part = (byte)(value >> 8 * i);
            // The shared value has four bytes, so bytes 4 to 7 use the same ones as bytes 0 to 3.
            var key = (byte)(shared >> 8 * (i % sizeof(uint)));
            // Addition binds tighter than ^, and the sum is cut to a byte. With part 0x10, key
            // 0x05 and keyByte 0x03 the sum is 0x18, and 0x10 ^ 0x18 gives 0x08.
            result |= (ulong)(byte)(part ^ part + key + keyByte) << 8 * i;
        }
        return result;
    }

    /// <summary>
    /// Squares and multiplies along the exponent's bits. For 3^5 mod 7 the squares are 3, 2 and 4;
    /// bits 0 and 2 are set, so 3 * 4 leaves 5. Both factors stay below 2^32, so their product fits
    /// a ulong.
    /// </summary>
    uint Power(uint number, uint exponent)
    {
        ulong result = 1, square = number;
        for (; exponent != 0; exponent >>= 1)
        {
            if ((exponent & 1) != 0)
                result = result * square % modulus;
            square = square * square % modulus;
        }
        return (uint)result;
    }

    /// <summary>
    /// Join(1, 2) is 0x0000000100000002, so swapping the arguments gives another block; the two
    /// proofs rely on that order.
    /// </summary>
    static ulong Join(uint high, uint low) => (ulong)high << 32 | low;

    static ulong RandomKey() => BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(sizeof(ulong)));
    static byte RandomByte() => (byte)RandomNumberGenerator.GetInt32(256);

    // 31 bits; 0 and 1 would make a key that anybody knows.
    static uint RandomValue() => (uint)RandomNumberGenerator.GetInt32(2, int.MaxValue);

    /// <summary>
    /// Only builds the exception; the caller has to throw it.
    /// </summary>
    static InvalidDataException Illogical(string what) =>
        new($"[SecurityAPI::Handshake] Received an illogical handshake packet ({what}).");
}
